/*
 * Signs in as the chosen user, loads a form with its records, and lets them be filled in and
 * saved. A change of user or form runs the resource again, and its steps build on one another:
 * login, project, definition, then a client for the bucket the definition names. The form data
 * starts over when the resource brings a new value, and is replaced when a record is picked or the
 * form reports a change.
 */
import { Component, inject, linkedSignal, resource, signal } from '@angular/core';
import { FormDataFileUploader } from '@library/foundation/forms/form-data-file-uploader';
import { RuntimeDefinitionAdapter } from '@library/form-engine/definition/runtime-definition-adapter';
import { FormSettings } from '@library/form-engine/form/form-settings';
import { Form } from '@library/form-renderer/form/form';
import { FormSubmitEvent } from '@library/form-renderer/form/form-submit-event';
import { FormFunctions } from '@library/foundation/forms/form-functions';
import { ToastService } from '@library/kit/toast/toast.service';
import { Client, ContentClient, FormData, FormDataClient, ProjectContentOptions, ensureKnError } from '@sdk';
import { AuthService } from '../../core/session/auth-service';
import { ProjectService } from '../../core/session/project-service';

/** The demo forms of the local platform and their records. Whoever opens them here is signed in. */
@Component({
  selector: 'kv-forms-exhibit',
  imports: [Form],
  template: `
    <section>
      @for (choice of choices; track choice.name) {
        <select [attr.aria-label]="choice.name" #select (change)="choice.chosen.set(select.value)">
          @for (option of choice.options; track option) {
            <option [selected]="option === choice.chosen()">{{ option }}</option>
          }
        </select>
      }
      <select aria-label="Record" #record (change)="open(record.value)">
        <option value="">New</option>
        @for (each of opened.value()?.records; track each.id) {
          <option [value]="each.id" [selected]="each.id === formData()?.id">
            {{ each._seqId }} {{ each._state }}
          </option>
        }
      </select>
    </section>
    @if (opened.error(); as error) {
      {{ error.message }}
    }
    @if (opened.value(); as value) {
      @if (formData(); as formData) {
        <kn-form
          [definition]="value.definition"
          [formData]="formData"
          [config]="{ optionalCancelButtonLabel: 'Cancel' }"
          (formDataChange)="open($event)"
          (submit)="save($event)"
        />
      }
    }
  `,
  styleUrl: './exhibit.css',
  styles: `
    kn-form {
      height: calc(100vh - 9rem);
      margin-inline: -1rem;
    }
  `,
})
export class FormsExhibit {
  private readonly auth = inject(AuthService);
  private readonly project = inject(ProjectService);
  private readonly client = inject(Client);
  private readonly content = inject(ContentClient);
  private readonly projectOptions = inject(ProjectContentOptions);
  private readonly settings = inject(FormSettings);
  private readonly toasts = inject(ToastService);
  private readonly adapter = inject(RuntimeDefinitionAdapter);

  private readonly user = signal('inspector');
  private readonly form = signal('site-inspection');
  /**
   * The entries hold the signals themselves, not their values, so one loop in the template serves
   * both selects. Choosing 'supervisor' sets the user signal, which starts a new load.
   */
  protected readonly choices = [
    {
      name: 'Form',
      chosen: this.form,
      options: ['site-inspection', 'incident-report', 'every-field'],
    },
    { name: 'User', chosen: this.user, options: ['inspector', 'supervisor', 'admin'] },
  ];

  protected readonly opened = resource({
    // Both signals have to be read here, since a resource does not track what its loader reads.
    params: () => ({ user: this.user(), form: this.form() }),
    loader: async ({ params }) => {
      await this.auth.login({ username: params.user, password: 'veldra-demo-1' });
      await this.project.open('harbour');
      const definition = await this.adapter.transform(await this.content.getForm(params.form));
      // A spread copies own properties only, so projectId is named as well: it would be lost if
      // the options define it as a getter on their class. The assertion on the bucket is not
      // checked at run time, so each form offered must have one.
      const bucket = new FormDataClient(this.client, {
        ...this.projectOptions,
        projectId: this.projectOptions.projectId,
        bucket: definition.bucket!,
      });
      // The uploader is tied to one bucket, so each load has to replace it. This happens before
      // the return, hence before the form for this definition can render.
      this.settings.uploader = new FormDataFileUploader(bucket);
      return { definition, bucket, records: await bucket.query() };
    },
  });

  /**
   * While nothing is loaded the fallback object lets the destructuring pass, the result is
   * undefined, and the template leaves the form out. After a load it is a new record, made from an
   * empty object and the definition.
   */
  protected readonly formData = linkedSignal<FormData | undefined>(() => {
    const { definition } = this.opened.value() ?? {};
    return definition && FormFunctions.amendFormData({}, definition);
  });

  /**
   * Takes an id from the select or a whole record from the form. An id that matches no record
   * leaves stored undefined, and amendFormData then starts without one. It must not be called
   * before the resource has a value.
   */
  protected open(record: FormData | string): void {
    const { definition, records } = this.opened.value()!;
    const stored = typeof record === 'string' ? records.find(({ id }) => id === record) : record;
    this.formData.set(FormFunctions.amendFormData(stored, definition));
  }

  /**
   * Saves with the revision that the data carries and hands the result back to the form through
   * done. The try covers done as well, so an error thrown there also ends in a toast and cancel.
   */
  protected async save({ data, done, cancel }: FormSubmitEvent): Promise<void> {
    try {
      done(await this.opened.value()!.bucket.save(data, { revision: data._rev }));
      this.toasts.success('Saved');
    } catch (error) {
      // Anything can be thrown in JavaScript, so the error is converted before its message is
      // read.
      this.toasts.error(ensureKnError(error).message);
      cancel();
    }
  }
}
