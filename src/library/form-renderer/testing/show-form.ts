import { Provider, inputBinding, outputBinding, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { Definition, Field, FieldType, FormData } from '@sdk';
import { page } from 'vitest/browser';
import { ContextProvider } from '@library/foundation/expressions/context-provider';
import { FormFunctions } from '@library/foundation/forms/form-functions';
import { ModalContainer } from '@library/foundation/modal/modal-container/modal-container';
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

/** A form of one section that the action "Send" ends, or a whole definition, on a page. */
export async function showForm(form: Definition | Field[], options: FormPageOptions = {}) {
  const user = options.roles && { username: 'ann', roles: options.roles };
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      { provide: ContextProvider, useValue: { get: () => ({ user }) } },
      { provide: FormSettings, useValue: options.settings ?? {} },
      ...(options.providers ?? []),
    ],
  });
  const definition = await TestBed.inject(RuntimeDefinitionAdapter).transform(
    Array.isArray(form) ? oneSection(form) : form,
  );
  const record = signal(FormFunctions.amendFormData(options.record ?? {}, definition));
  const disabled = signal(false);
  const edits: boolean[] = [];
  const submissions: FormSubmitEvent[] = [];
  TestBed.createComponent(ModalContainer);
  const fixture = TestBed.createComponent(Form, {
    bindings: [
      inputBinding('definition', () => definition),
      inputBinding('formData', record),
      inputBinding('disabled', disabled),
      inputBinding('config', () => options.config),
      outputBinding<FormData>('formDataChange', (changed) => record.set(changed)),
      outputBinding<boolean>('edited', (isEdited) => edits.push(isEdited)),
      outputBinding<FormSubmitEvent>('submit', (event) => submissions.push(event)),
    ],
  });
  await fixture.whenStable();
  return { fixture, form: fixture.componentInstance, record, disabled, edits, submissions, page };
}

function oneSection(fields: Field[]): Definition {
  const send = { target: 'Sent', action: 'Send', actionLabel: 'Send' };
  const transitions = ['Start', 'Sent'].map((source) => ({ ...send, source }));
  return {
    identifier: 'visit',
    label: 'Visit',
    fields: [{ type: FieldType.Section, label: 'Work', transitions, fields }],
  };
}
