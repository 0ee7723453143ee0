import { Service, inject } from '@angular/core';
import { ErrorService } from '@app/core/errors/error-service';
import { RuntimeDefinition } from '@library/data/runtime-definition';
import { FormData } from '@sdk';
import { FormDefinitions } from './forms/form-definitions';
import { Records } from './records/records';

/** Loads what a content screen shows, as far as the user may see it. */
@Service()
export class KnContentDataResolver {
  private readonly errors = inject(ErrorService);
  private readonly records = inject(Records);
  private readonly definitions = inject(FormDefinitions);

  getForm(identifier: string, version?: number): Promise<RuntimeDefinition> {
    return this.definitions.get(identifier, version);
  }

  /** A record with the definition that it was made with, or with the latest one. */
  async getFormData(
    bucket: string,
    id: string,
    latestVersion = false,
  ): Promise<{ definition: RuntimeDefinition; formData: FormData }> {
    try {
      const formData = await this.records.of(bucket).get(id);
      const { _definitionIdentifier = '', _definitionVersion } = formData;
      const version = latestVersion ? undefined : _definitionVersion;
      return { formData, definition: await this.getForm(_definitionIdentifier, version) };
    } catch (error) {
      throw this.errors.createLoadError(bucket, error);
    }
  }
}
