import { Service, inject } from '@angular/core';
import { Config } from '@app/core/config/app-config';
import { ErrorService } from '@app/core/errors/error-service';
import { Permissions } from '@app/core/permissions/permissions';
import { getFormPath } from '@app/core/permissions/resource-paths';
import { RecentAnswers } from '@app/core/recent-answers';
import { RuntimeDefinition } from '@library/data/runtime-definition';
import { RuntimeDefinitionAdapter } from '@library/form-engine/definition/runtime-definition-adapter';
import { Definition, FormData, PermissionAction, PublishedContent, RequestOptions } from '@sdk';

export type FormVersion = Pick<Definition, 'identifier' | 'version'>;

/** The published forms that the user may see, ready for use. */
@Service()
export class FormDefinitions {
  private readonly config = inject(Config).korvane;
  private readonly permissions = inject(Permissions);
  private readonly content = inject(PublishedContent);
  private readonly errors = inject(ErrorService);
  private readonly recent = inject(RecentAnswers);
  private readonly adapter = inject(RuntimeDefinitionAdapter);

  /** Without a version the latest one. */
  async get(identifier: string, version?: number, options?: RequestOptions): Promise<RuntimeDefinition> {
    try {
      const path = getFormPath(this.config.projectId, identifier);
      this.demandReading(path);
      const definition = await this.content.getForm(identifier, version, options);
      const isOutdated = version !== undefined && (await this.hasRollingVersion(definition, options));
      return await this.adapter.transform(
        isOutdated ? await this.getLatest(definition, options) : definition,
      );
    } catch (error) {
      throw this.errors.createLoadError(identifier, error);
    }
  }

  /** As the record was made, or the latest one: whoever knows that its bucket follows that says so. */
  async getFor(record: FormData, isRolling?: boolean, options?: RequestOptions): Promise<RuntimeDefinition> {
    const { _definitionIdentifier = '', _definitionVersion = 0 } = record;
    const version = isRolling ? undefined : record._definitionVersion;
    const get = () => this.get(_definitionIdentifier, version, options);
    const definition = await get();
    if ((definition.version ?? 0) >= _definitionVersion) return definition;
    // Somebody else has answered one that was published since.
    this.recent.forget();
    return get();
  }

  /** The latest version, if the platform goes by another one than that with which it has refused a record. */
  async findLater(
    { identifier, version }: FormVersion,
    options?: RequestOptions,
  ): Promise<RuntimeDefinition | undefined> {
    this.recent.forget();
    const latest = await this.get(identifier, undefined, options);
    return latest.version !== version && (await this.hasRollingVersion(latest, options)) ? latest : undefined;
  }

  /** The records of such a bucket follow the latest version of their form. */
  private async hasRollingVersion(
    { bucket }: Pick<Definition, 'bucket'>,
    options?: RequestOptions,
  ): Promise<boolean> {
    return !!bucket && (await this.content.getBucket(bucket, options)).hasRollingVersion === true;
  }

  private async getLatest(definition: Definition, options?: RequestOptions): Promise<Definition> {
    const { identifier, version } = definition;
    const path = getFormPath(this.config.projectId, identifier);
    this.demandReading(path, definition);
    const latest = await this.content.getForm(identifier, undefined, options);
    if (latest.version !== version) {
      console.warn(
        `ShellFormService.getFormDefinition - requested for rollingVersion form ${identifier} version ${version} ` +
          `instead of ${latest.version}, version ${latest.version} will be used.`,
      );
    }
    return latest;
  }

  private demandReading(path: string[], definition?: Definition): void {
    if (!this.permissions.may(PermissionAction.Read, path, definition))
      throw this.errors.createForbiddenError();
  }
}
