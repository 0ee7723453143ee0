/*
 * Turns questions about a project's published content into GET requests and hands back the checked
 * answers. The public methods name an address as a row of path segments and choose the rule that
 * the answer must meet. `read` puts the project's own path in front, and `ask` adds the version
 * header and the query, sends the request and passes the answer through `dropNull`. Version
 * lookups go to `ask` directly, since their addresses never have the preview segment. The project
 * options are shared with the application and read at call time, so a change to them shows in the
 * next request.
 */
import { APIPath } from '../api/api-path';
import { HeaderKeys } from '../api/header-keys';
import { QueryParams } from '../api/query-params';
import type { BucketSchema } from '../models/bucket-schema';
import type { Compound } from '../models/compound';
import type { ContentVersion } from '../models/content-version';
import type { Definition } from '../models/definition';
import type { Image } from '../models/image';
import type { StructureNode } from '../models/structure-node';
import type { Table } from '../models/table';
import type { Query } from '../query/query';
import { stringifyQuery } from '../query/stringify-query';
import { answers } from '../requests/answers';
import { dropNull } from '../requests/drop-null';
import { mergeHeaders } from '../requests/headers';
import type { StrictClient } from '../transport/strict-client';
import type { PlatformRequest, RequestOptions } from '../transport/request-options';
import { buildImageUrl } from './image-url';
import type { ProjectContentOptions } from './project-content-options';
import { projectPath } from './project-path';
import type { PublishedContent } from './published-content';
import type { TenantClient } from './tenant-client';

/** Each kind of published content has an address of its own. */
export type PublishedKind =
  | APIPath.Structure
  | APIPath.Identifiers
  | APIPath.Pages
  | APIPath.Views
  | APIPath.Collections
  | APIPath.Forms
  | APIPath.Buckets
  | APIPath.Tables;

/**
 * The compiler holds the first segment to the published kinds, while the segments below it are
 * free. Numbers are allowed there because a collection item may be named by one.
 */
export type PublishedAddress = [kind: PublishedKind, ...below: (string | number)[]];

/**
 * Shared by `getVersion` and `getLatestVersion`, so that both hold their answers to the same rule.
 */
const isVersion = answers.withMember('name');

/** Reads the content that a project has published, in the version that the options name. */
export class ContentClient implements PublishedContent {
  /**
   * Keeps the `project` object itself, not a copy; that is what lets later changes to its fields
   * reach the next call. The tenant client is here for assets, which are addressed outside the
   * project.
   */
  constructor(
    private readonly client: StrictClient,
    private readonly tenantClient: TenantClient,
    private readonly project: ProjectContentOptions,
  ) {}

  async getView(id: string, options?: RequestOptions): Promise<Compound> {
    // `isAnswer` stands after the spread, so it wins over a member of the same name in the
    // caller's options. The other reads in this class keep that order.
    return this.read([APIPath.Views, id], { ...options, isAnswer: answers.record });
  }

  async getViewDefinition(id: string, options?: RequestOptions): Promise<Definition> {
    return this.read([APIPath.Views, id, APIPath.ViewsDefinition], {
      ...options,
      isAnswer: answers.definition,
    });
  }

  async queryViews(query?: Query, options?: RequestOptions): Promise<Compound[]> {
    return this.read([APIPath.Views], { ...options, isAnswer: answers.list }, query);
  }

  async getPage(id: string, options?: RequestOptions): Promise<Compound> {
    return this.read([APIPath.Pages, id], { ...options, isAnswer: answers.record });
  }

  async queryPages(query?: Query, options?: RequestOptions): Promise<Compound[]> {
    return this.read([APIPath.Pages], { ...options, isAnswer: answers.list }, query);
  }

  async getCollections(options?: RequestOptions): Promise<Definition[]> {
    return this.read([APIPath.Collections], { ...options, isAnswer: answers.list });
  }

  async getCollectionDefinition(id: string, options?: RequestOptions): Promise<Definition> {
    return this.read([APIPath.Collections, id, APIPath.CollectionsDefinition], {
      ...options,
      isAnswer: answers.definition,
    });
  }

  /**
   * The items are asked for at the collection's own address; its definition lies one segment
   * further down, below the same id.
   */
  async queryCollection(id: string, query?: Query, options?: RequestOptions): Promise<Compound[]> {
    return this.read([APIPath.Collections, id], { ...options, isAnswer: answers.list }, query);
  }

  async getCollectionItem(id: string, item: string | number, options?: RequestOptions): Promise<Compound> {
    return this.read([APIPath.Collections, id, item], { ...options, isAnswer: answers.record });
  }

  async getBucket(id: string, options?: RequestOptions): Promise<BucketSchema> {
    return this.read([APIPath.Buckets, id], { ...options, isAnswer: answers.definition });
  }

  async queryForms(query?: Query, options?: RequestOptions): Promise<Definition[]> {
    return this.read([APIPath.Forms], { ...options, isAnswer: answers.list }, query);
  }

  /** The unpublished copy has no versions. */
  async getForm(id: string, version?: number, options?: RequestOptions): Promise<Definition> {
    // The declared type matters: it lets the version segments be pushed on below while the first
    // segment stays one of the published kinds, as `read` demands.
    const path: PublishedAddress = [APIPath.Forms, id];
    // Version 3 adds the versions segment and '3' to the path; an absent version, or 0, leaves the
    // form's plain address. In preview a given version is ignored rather than refused.
    if (version && !this.project.preview) path.push(APIPath.FormsVersions, String(version));
    return this.read(path, { ...options, isAnswer: answers.definition });
  }

  async getFormVersions(id: string, options?: RequestOptions): Promise<Definition[]> {
    // In preview the list is made up of the one unpublished form, fetched without a version, so
    // that callers get an array either way.
    return this.project.preview
      ? [await this.getForm(id, undefined, options)]
      : this.read([APIPath.Forms, id, APIPath.FormsVersions], { ...options, isAnswer: answers.list });
  }

  async queryTables(query?: Query, options?: RequestOptions): Promise<Table[]> {
    return this.read([APIPath.Tables], { ...options, isAnswer: answers.list }, query);
  }

  async getTable(id: string, options?: RequestOptions): Promise<Table> {
    return this.read([APIPath.Tables, id], { ...options, isAnswer: answers.definition });
  }

  async getStructure(options?: RequestOptions): Promise<StructureNode> {
    return this.read([APIPath.Structure], { ...options, isAnswer: answers.withMember('nodeId') });
  }

  async getIdentifiers(options?: RequestOptions): Promise<Record<string, { type: string }>> {
    return this.read([APIPath.Identifiers], { ...options, isAnswer: answers.dictionary });
  }

  async getAssetUrl(id: string, options?: RequestOptions): Promise<string> {
    // Costs a request for the asset's record, of which only the address is kept. Neither the
    // project nor its version plays a part.
    return (await this.tenantClient.getAsset(id, options)).url;
  }

  buildImageUrl(image: Image, options?: { width?: number }): string | undefined {
    // Inside the method this name means the imported function, so the call does not recurse. No
    // request is made.
    return buildImageUrl(image, options);
  }

  async getVersion(version: string, options?: RequestOptions): Promise<ContentVersion> {
    // The version asked for stands in the address. The header that `ask` adds still takes its
    // value from the project options.
    return this.ask(this.versionUrl(version), { ...options, isAnswer: isVersion });
  }

  async getLatestVersion(artifact?: string, options?: RequestOptions): Promise<ContentVersion> {
    // Merged by hand, because a bare `params` after the spread of `options` would drop the
    // caller's own. `preview` and `artifact` come last and win over the same names in those, even
    // when `artifact` is undefined.
    const params = { ...options?.params, preview: this.project.preview, artifact };
    // The latest segment stands where `getVersion` puts the name of a version.
    return this.ask(this.versionUrl(APIPath.Latest), { ...options, params, isAnswer: isVersion });
  }

  getArtifactUrl(version: string, artifact: string): string {
    // Only composes the address, so the version header of `ask` has no part in it; the version is
    // the one passed in, not the one in the project options.
    return this.versionUrl(version, APIPath.Artifacts, artifact);
  }

  /** What changed in an artifact since the version that `from` names. */
  getArtifactPatchUrl(version: string, artifact: string, from: string): string {
    const url = this.versionUrl(version, APIPath.Artifacts, artifact, APIPath.Diff);
    return `${url}?${QueryParams.Form}=${encodeURI(from)}`;
  }

  /** Stays with the present project, whatever project the application goes on to. */
  createVersionedContent(version: string): ContentClient {
    // Copying the fields into a new object cuts the tie to the live options. Handing on
    // `this.project` would let a later change of project or preview reach the versioned client
    // too.
    const { projectId, preview } = this.project;
    return new ContentClient(this.client, this.tenantClient, { projectId, preview, version });
  }

  protected read<T>(path: PublishedAddress, options: PlatformRequest, query?: Query): Promise<T> {
    // In preview the extra segment comes before the kind: a view v of project p is found under
    // projects, p, preview, views, v.
    const url = this.client.buildUrl(...projectPath(this.project), ...path);
    return this.ask(url, options, query);
  }

  private async ask<T>(url: string, options: PlatformRequest, query?: Query): Promise<T> {
    // Reads and version lookups both end here, so the header, the query and `dropNull` apply to
    // both. A failed request rejects before `dropNull` is reached.
    return dropNull(await this.client.get<T>(url, this.readOptions(options, query)));
  }

  private readOptions(options: PlatformRequest, query?: Query): PlatformRequest {
    // Read at the time of the request, so a version set on the live options between two calls
    // applies to the second. Below, `query` follows the spread: one inside the caller's options is
    // replaced even where the argument is absent.
    const version = { [HeaderKeys.XKorvaneContentVersion]: this.project.version };
    return {
      ...options,
      headers: mergeHeaders(options.headers, version),
      query: stringifyQuery(query),
    };
  }

  private versionUrl(...segments: string[]): string {
    // Has no preview segment, unlike `read`. For version v and artifact a, the segments are
    // projects, the project id, versions, v, artifacts, a.
    return this.client.buildUrl(APIPath.Projects, this.project.projectId, APIPath.Versions, ...segments);
  }
}
