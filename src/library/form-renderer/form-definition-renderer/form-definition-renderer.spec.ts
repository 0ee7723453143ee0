import { TestBed } from '@angular/core/testing';
import { Definition, FieldType, FormData } from '@sdk';
import { ContextProvider } from '@library/foundation/expressions/context-provider';
import { RuntimeDefinitionAdapter } from '@library/form-engine/definition/runtime-definition-adapter';
import { FormSettings } from '@library/form-engine/form/form-settings';
import { provideTranslateService } from '@ngx-translate/core';
import { page, userEvent } from 'vitest/browser';
import { FormDefinitionRenderer } from './form-definition-renderer';

const visit: Definition = {
  identifier: 'visit',
  fields: [
    { type: FieldType.Number, identifier: 'hours', label: 'Hours' },
    { type: FieldType.Number, identifier: 'cost', label: 'Price', bindTo: 'hours * 10' },
  ],
};

it("writes what is typed, and what follows from it, into the host's record", async () => {
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      { provide: ContextProvider, useValue: { get: () => ({}) } },
      { provide: FormSettings, useValue: {} },
    ],
  });
  const renderer = TestBed.createComponent(FormDefinitionRenderer);
  const record: FormData = { hours: 1 };
  const edits: boolean[] = [];
  renderer.componentInstance.edited.subscribe((edited) => edits.push(edited));
  renderer.componentRef.setInput(
    'definition',
    await TestBed.inject(RuntimeDefinitionAdapter).transform(visit),
  );
  renderer.componentRef.setInput('formData', record);
  await userEvent.fill(page.getByLabelText('Hours'), '3');
  await expect.poll(() => record['cost']).toBe(30);
  expect([record['hours'], edits.at(-1), !!record._openedAt]).toEqual([3, true, true]);
});
