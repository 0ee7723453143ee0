/*
 * Puts a form on a host component inside TestBed and hands back the fixture, the host and the
 * form. The definition is first transformed by an adapter from one test module; a second module
 * then carries the result to the host through an injection token. The host keeps the record up to
 * date and gathers what the form emits in arrays, which tests read afterwards.
 */
import { Component, InjectionToken, Provider, inject, signal, viewChild } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { TranslateService, provideTranslateService } from '@ngx-translate/core';
import { Definition, Field, FieldType, FormData } from '@sdk';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { ContextProvider } from '@library/foundation/expressions/context-provider';
import { FormFunctions } from '@library/foundation/forms/form-functions';
import { lazyMarkdownProvider } from '@library/kit/markdown/lazy-markdown-provider';
import { DefaultLocationProvider } from '@library/foundation/location/default-location-provider';
import { LocationProvider } from '@library/foundation/location/location-provider';
import { MarkdownProvider } from '@library/kit/markdown/markdown-provider';
import { ModalContainer } from '@library/kit/modal/modal-container/modal-container';
import { DataDisplayService } from '@library/data/display/data-display-service';
import { RuntimeDefinition } from '@library/data/runtime-definition';
import { KnDataDisplayService } from '@library/display/kn-data-display-service';
import { RuntimeDefinitionAdapter } from '@library/form-engine/definition/runtime-definition-adapter';
import { FormConfiguration } from '@library/form-engine/form/form-service';
import { FormSettings } from '@library/form-engine/form/form-settings';
import { Form } from '../form/form';
import { FormSubmitEvent } from '../form/form-submit-event';

interface FormPageOptions {
  record?: FormData;
  /** Of the signed-in user; without them nobody is signed in. */
  roles?: string[];
  config?: FormConfiguration;
  settings?: FormSettings;
  providers?: Provider[];
}

interface ShownForm extends FormPageOptions {
  definition: RuntimeDefinition;
}

/**
 * Shares its name with the interface above: TypeScript keeps types and values apart, so
 * inject(ShownForm) is typed by the one and looked up by the other.
 */
const ShownForm = new InjectionToken<ShownForm>('ShownForm');

@Component({
  selector: 'kn-form-page',
  imports: [Form, ModalContainer],
  template: `
    <kn-form
      [definition]="shown.definition"
      [config]="shown.config"
      [formData]="record()"
      [disabled]="disabled()"
      (formDataChange)="record.set($event)"
      (edited)="edits.push($event)"
      (submit)="submissions.push($event)"
      (cancelClick)="cancels.push($event)"
    />
    <kn-modal-container />
  `,
  styles: ':host { display: block; height: 100vh; }',
})
class FormPage {
  protected readonly shown = inject(ShownForm);
  readonly form = viewChild.required(Form);
  /**
   * Reads shown, so it must stay below it: field initializers run in order. The form's
   * formDataChange replaces this first record later on.
   */
  readonly record = signal(FormFunctions.amendFormData(this.shown.record, this.shown.definition));
  readonly disabled = signal(false);
  /**
   * Each emission adds an entry to its array, so a test can check how often something happened as
   * well as what came with it.
   */
  readonly edits: boolean[] = [];
  readonly cancels: void[] = [];
  readonly submissions: FormSubmitEvent[] = [];
}

/** A whole definition on a page, or a form of one section that the action "Send" ends. */
export async function showForm(form: Definition | Field[], options: FormPageOptions = {}) {
  // Without roles this is undefined. An empty list is truthy and still signs in a user, one who
  // has no roles.
  const user = options.roles && { username: 'ann', roles: options.roles };
  // The adapter needs a module of its own, because its result goes into the providers below.
  const adapter = TestBed.resetTestingModule().inject(RuntimeDefinitionAdapter);
  const definition = await adapter.transform(Array.isArray(form) ? oneSection(form) : form);
  // TestBed refuses to be configured once something was injected from it, hence the second reset.
  // The caller's providers stand last, so they win over the ones listed here for the same token.
  TestBed.resetTestingModule().configureTestingModule({
    providers: [
      provideTranslateService(),
      { provide: ShownForm, useValue: { ...options, definition } },
      { provide: ContextProvider, useValue: { get: () => ({ user }) } },
      { provide: FormSettings, useValue: options.settings ?? {} },
      { provide: MarkdownProvider, useFactory: lazyMarkdownProvider },
      {
        provide: LocationProvider,
        // Runs in the injection context of this module, so both services come from it.
        useFactory: () => new DefaultLocationProvider(inject(TranslateService), inject(WindowWrapper)),
      },
      { provide: DataDisplayService, useExisting: KnDataDisplayService },
      ...(options.providers ?? []),
    ],
  });
  const fixture = TestBed.createComponent(FormPage);
  // The form is a required view child, which throws when it is read before the view exists. The
  // page has to settle first.
  await fixture.whenStable();
  return { fixture, page: fixture.componentInstance, form: fixture.componentInstance.form() };
}

function oneSection(fields: Field[]): Definition {
  const send = { target: 'Sent', action: 'Send', actionLabel: 'Send' };
  // Gives two transitions, Start to Sent and Sent to Sent, so there is a "Send" in the state that
  // it leads to as well.
  const transitions = ['Start', 'Sent'].map((source) => ({ ...send, source }));
  return {
    identifier: 'visit',
    label: 'Visit',
    fields: [{ type: FieldType.Section, label: 'Work', transitions, fields }],
  };
}
