import { Service, inject } from '@angular/core';
import { Config } from '@app/core/config/app-config';
import { ErrorService } from '@app/core/errors/error-service';
import { GrantedInfo } from '@app/core/permissions/permission-checker';
import { getFormPath } from '@app/core/permissions/resource-paths';
import { Authentication } from '@app/core/session/auth-service';
import { RuntimeDefinition } from '@library/data/runtime-definition';
import { RuntimeDefinitionAdapter } from '@library/form-engine/definition/runtime-definition-adapter';
import { ContextProvider } from '@library/foundation/expressions/context-provider';
import { Definition, PermissionAction, PublishedContent } from '@sdk';

/** The published forms that the user may see, ready for use. */
@Service()
export class FormDefinitions {
  private readonly config = inject(Config).korvane;
  private readonly auth = inject(Authentication);
  private readonly content = inject(PublishedContent);
  private readonly errors = inject(ErrorService);
  private readonly context = inject(ContextProvider);
  private readonly adapter = inject(RuntimeDefinitionAdapter);

  /** Without a version the latest one. */
  async get(identifier: string, version?: number): Promise<RuntimeDefinition> {
    try {
      const path = getFormPath(this.config.projectId, identifier);
      this.demand(this.auth.getGrantedInfoWithoutCondition(path, PermissionAction.Read));
      const definition = await this.content.getForm(identifier, version);
      const isOutdated = version !== undefined && (await this.hasRollingVersion(definition));
      return await this.adapter.transform(isOutdated ? await this.getLatest(definition) : definition);
    } catch (error) {
      throw this.errors.createLoadError(identifier, error);
    }
  }

  /** The records of such a bucket follow the latest version of their form. */
  private async hasRollingVersion({ bucket }: Definition): Promise<boolean> {
    return !!bucket && (await this.content.getBucket(bucket)).hasRollingVersion === true;
  }

  private async getLatest(definition: Definition): Promise<Definition> {
    const { identifier, version } = definition;
    const path = getFormPath(this.config.projectId, identifier);
    this.demand(this.auth.getGrantedInfo(path, PermissionAction.Read, definition, this.context.get()));
    const latest = await this.content.getForm(identifier);
    if (latest.version !== version) {
      console.warn(
        `ShellFormService.getFormDefinition - requested for rollingVersion form ${identifier} version ${version} ` +
          `instead of ${latest.version}, version ${latest.version} will be used.`,
      );
    }
    return latest;
  }

  private demand({ granted }: GrantedInfo): void {
    if (!granted) throw this.errors.createForbiddenError();
  }
}
