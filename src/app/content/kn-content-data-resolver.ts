/*
 * Gets content by the same way as the screens: `load` has the component factory prepare a screen
 * and takes the inputs meant for it, without showing it. Views and collection items then go
 * through the display service, as pages do, while forms and records are handed out as loaded. For
 * a collection the compounds are queried separately, because the inputs don't have them.
 */
import { Service, inject } from '@angular/core';
import { RuntimeDefinition } from '@library/data/runtime-definition';
import {
  CompoundContent,
  ContentDisplayService,
  PageContent,
} from '@library/content-display/content-display-service';
import type { RuntimePage } from '@library/content-display/runtime-definition-transformer';
import { Compound, ContentType, PublishedContent, RequestOptions } from '@sdk';
import type { CollectionContent } from './collections/open-collection';
import type { FormContent } from './forms/form-screen/open-form';
import { ContentComponentFactory } from './node/content-component-factory';
import { ContentOptions, ContentTypeName } from './node/content-screen';

type Titled<Content> = Content & { title: string };

/**
 * What content screens show, as far as the user may see it, for whoever shows it otherwise: lists have their items,
 * which the screens fetch later.
 */
@Service()
export class KnContentDataResolver {
  private readonly content = inject(PublishedContent);
  private readonly factory = inject(ContentComponentFactory);
  private readonly display = inject(ContentDisplayService);

  getView(identifier: string): Promise<Titled<CompoundContent>> {
    return this.loadCompound(ContentType.View, { identifier });
  }

  /** By its identifier or its id. */
  async getPage(identifier: string): Promise<RuntimePage> {
    // Loading gives the page as published; what callers get is the `page` out of the rendered
    // result.
    const { page } = await this.load<PageContent>(ContentType.Page, { identifier });
    return (await this.display.renderPage(page)).page;
  }

  async getCollection(
    identifier: string,
  ): Promise<Titled<{ definition: RuntimeDefinition; compounds: Compound[] }>> {
    // Both requests run side by side, and if either fails the whole call does.
    const [{ definition, title }, compounds] = await Promise.all([
      this.load<Titled<CollectionContent>>(ContentType.Collection, { identifier }),
      this.content.queryCollection(identifier),
    ]);
    return { definition, title, compounds };
  }

  getCollectionItem(identifier: string, id: string | number): Promise<Titled<CompoundContent>> {
    return this.loadCompound(ContentType.CollectionItem, { identifier, id });
  }

  async getForm(identifier: string, version?: number, options?: RequestOptions): Promise<RuntimeDefinition> {
    // Of the request options just the signal is passed on, so a caller can cancel but not change
    // the request otherwise.
    const { definition } = await this.load<FormContent>(ContentType.Form, {
      identifier,
      version,
      signal: options?.signal,
    });
    return definition;
  }

  /** A record with the definition that it was made with, or with the latest one. */
  getFormData(
    bucket: string,
    id: string,
    latestVersion = false,
    options?: RequestOptions,
  ): Promise<Required<FormContent>> {
    // The content type is inferred from the return type, so `Required` is a promise to the
    // compiler and isn't checked at run time.
    return this.load(ContentType.Form, {
      bucket,
      id,
      hasRollingVersion: latestVersion,
      signal: options?.signal,
    });
  }

  private async loadCompound(
    type: ContentTypeName,
    options: ContentOptions,
  ): Promise<Titled<CompoundContent>> {
    // The title comes from the loaded inputs. The rendered parts are spread after it, so a `title`
    // among them would win.
    const { title, definition, compound } = await this.load<Titled<CompoundContent>>(type, options);
    return { title, ...(await this.display.renderCompound(definition, compound)) };
  }

  /** The function that opens such a screen has fetched it. */
  private async load<Content>(type: ContentTypeName, options: ContentOptions): Promise<Content> {
    // The cast is unchecked: whoever calls must name the content that belongs to this type of
    // screen.
    return (await this.factory.create(type, options)).inputs as Content;
  }
}
