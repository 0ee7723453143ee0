/*
 * Works out which forms can create a record in a bucket, and lets the user pick one. The
 * candidates are the options of one property in the bucket's data descriptor; they are narrowed by
 * the permissions to read and to add before any choice is offered. The check for a single name
 * uses the list before that narrowing, so it tells whether a form belongs to the bucket, not
 * whether the user may use it.
 */
import { Service, inject } from '@angular/core';
import { PermissionAction, PublishedContent, isUUID } from '@sdk';
import { Config } from '@app/core/config/app-config';
import { ShellTK } from '@app/core/dictionaries/shell';
import { ErrorService } from '@app/core/errors/error-service';
import { getBucketDocumentsPath, getFormPath } from '@app/core/permissions/resource-paths';
import { Records } from '@app/content/records/records';
import { Permissions } from '@app/core/permissions/permissions';
import { DataDescriptorService } from '@library/data/descriptors/data-descriptor-service';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { FormFunctions } from '@library/foundation/forms/form-functions';
import { ModalService } from '@library/kit/modal/modal.service';
import { OptionsModal } from '@library/kit/modal/options-modal/options-modal';

export interface AddOption {
  identifier: string;
  name: string;
}

/** The forms of a bucket with which the user may add records to it. */
@Service()
export class AddableForms {
  private readonly config = inject(Config).korvane;
  private readonly permissions = inject(Permissions);
  private readonly content = inject(PublishedContent);
  private readonly descriptors = inject(DataDescriptorService);
  private readonly records = inject(Records);
  private readonly errors = inject(ErrorService);
  private readonly modals = inject(ModalService);
  private readonly text = injectText();

  async of(bucket: string): Promise<AddOption[]> {
    const path = getBucketDocumentsPath(this.config.projectId, bucket);
    // Without the grant no form is looked up at all. With an unconditional grant each readable
    // form is offered, and with a condition each one has to pass mayAdd first.
    const { granted, condition } = this.permissions.inspect(PermissionAction.Add, path);
    if (!granted) return [];
    const candidates = (await this.list(bucket)).filter(({ identifier }) => this.mayRead(identifier));
    // Each candidate becomes an array of one or none, so that an asynchronous test can drop it:
    // [[a], [], [c]] flattens to [a, c]. The tests run side by side, and one that rejects makes
    // the whole call reject.
    const offered = await Promise.all(
      candidates.map(async ({ identifier, name }) =>
        !condition || (await this.mayAdd(bucket, identifier)) ? [{ identifier, name }] : [],
      ),
    );
    return offered.flat().sort((a, b) => a.name.localeCompare(b.name));
  }

  /** Asks where there are several. */
  async choose(options: readonly AddOption[]): Promise<AddOption | undefined> {
    // None gives undefined, and a single one is taken without a question.
    if (options.length < 2) return options[0];
    const label = this.text(ShellTK.FormBucketDialogAddFormTitle);
    return this.modals.openMedium(OptionsModal, { label, options: [...options] });
  }

  /** For an address that names none. */
  async chooseFor(bucket: string): Promise<string | undefined> {
    const options = await this.of(bucket);
    // Having no form is an error here, so an undefined result can only come from the dialog.
    if (!options.length) throw this.errors.createForbiddenError();
    return (await this.choose(options))?.identifier;
  }

  async includes(bucket: string, name: string): Promise<boolean> {
    // Records are called so, and nobody has to wait for the forms to open one.
    if (isUUID(name)) return false;
    return (await this.list(bucket)).some(({ identifier }) => identifier === name);
  }

  /** Their definitions are many: the rows of a table don't wait for them. */
  private async list(bucket: string): Promise<AddOption[]> {
    const name = '_definitionIdentifier';
    const descriptor = await this.descriptors.getBucketDataDescriptor(bucket, [name]);
    // A bucket without a descriptor, without this property or without options counts as one
    // without forms.
    return descriptor?.propertyDescriptorsMap.get(name)?.options ?? [];
  }

  private mayRead(form: string): boolean {
    const path = getFormPath(this.config.projectId, form);
    return this.permissions.may(PermissionAction.Read, path);
  }

  /** The condition of a permission may ask what the form writes into a new record. */
  private async mayAdd(bucket: string, form: string): Promise<boolean> {
    // The definition is fetched only to build a sample record for the check, which is why the
    // caller skips this where there is no condition.
    const definition = await this.content.getForm(form);
    const record = FormFunctions.amendFormData({ _openedAt: FormFunctions.getUTCTime() }, definition);
    return this.records.of(bucket).mayAdd(record);
  }
}
