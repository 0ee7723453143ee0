/*
 * Runs the renderer inside a small host page in a real browser and checks what reaches that host:
 * answers in its record, edited events and the id of an uploaded file. The test bed has to be
 * configured before the page is created, and the page draws no form until the transformed
 * definition is set. Each test then reads the record object of its own page, which the renderer
 * edits in place.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Definition, FieldType, FormData, PublishedContent } from '@sdk';
import { ContextProvider } from '@library/foundation/expressions/context-provider';
import { DataDisplayService } from '@library/data/display/data-display-service';
import { KnDataDisplayService } from '@library/display/kn-data-display-service';
import { ModalContainer } from '@library/kit/modal/modal-container/modal-container';
import { RuntimeDefinitionAdapter } from '@library/form-engine/definition/runtime-definition-adapter';
import { RuntimeDefinition } from '@library/data/runtime-definition';
import { FormSettings } from '@library/form-engine/form/form-settings';
import { provideTranslateService } from '@ngx-translate/core';
import { page, userEvent } from 'vitest/browser';
import { press } from '../testing/fill-in';
import { FormDefinitionRenderer } from './form-definition-renderer';

const visit: Definition = {
  identifier: 'visit',
  fields: [
    { type: FieldType.Number, identifier: 'hours', label: 'Hours' },
    { type: FieldType.Number, identifier: 'cost', label: 'Price', bindTo: 'hours * 10' },
    { type: FieldType.Link, identifier: 'plan', label: 'Plan', visibleFields: ['Attachment'] },
  ],
};

@Component({
  imports: [FormDefinitionRenderer, ModalContainer],
  template: `
    @if (definition(); as definition) {
      <kn-form-definition-renderer
        [definition]="definition"
        [formData]="record"
        (edited)="edits.push($event)"
      />
    }
    <kn-modal-container />
  `,
})
class Page {
  readonly definition = signal<RuntimeDefinition | undefined>(undefined);
  /**
   * A plain object and not a signal: the renderer writes into this very object, so a test can keep
   * a reference and read later answers from it.
   */
  readonly record: FormData = { hours: 1 };
  readonly edits: boolean[] = [];
}

async function show(): Promise<Page> {
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      { provide: ContextProvider, useValue: { get: () => ({}) } },
      { provide: DataDisplayService, useExisting: KnDataDisplayService },
      { provide: FormSettings, useValue: { uploader: { upload: async () => ({ id: 'f1' }) } } },
      { provide: PublishedContent, useValue: {} },
    ],
  });
  const { componentInstance } = TestBed.createComponent(Page);
  componentInstance.definition.set(await TestBed.inject(RuntimeDefinitionAdapter).transform(visit));
  return componentInstance;
}

it("writes what is typed, and what follows from it, into the host's record", async () => {
  const { record, edits } = await show();
  await userEvent.fill(page.getByLabelText('Hours'), '3');
  // The price is worked out from the hours, 3 * 10 = 30, and may arrive after the typing, hence
  // the poll.
  await expect.poll(() => record['cost']).toBe(30);
  // The host's record starts without _openedAt, so finding it there shows that starting the form
  // has added it.
  expect([record['hours'], edits.at(-1), !!record._openedAt]).toEqual([3, true, true]);
});

it("links a file that goes where the application's forms send theirs", async () => {
  const { record } = await show();
  await page.getByRole('button', { name: 'Plan', exact: false }).click();
  await page.getByLabelText('content_type_type_label').selectOptions('content_type_attachment_label');
  await userEvent.upload(document.querySelector('input[type=file]')!, new File(['%PDF'], 'quay.pdf'));
  await press('action_save');
  // The id 'f1' comes from the uploader in the FormSettings of show(), so it proves which way the
  // file went.
  await expect.poll(() => record['plan']).toMatchObject({ type: 'Attachment', id: 'f1' });
});
