import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Definition, FieldType, FormData, TenantClient } from '@sdk';
import { DataDisplayService } from '@library/data/display/data-display-service';
import { DataLoaderFactory } from '@library/data/loaders/data-loader-factory';
import { KnDataDisplayService } from '@library/display/kn-data-display-service';
import { ContextProvider } from '@library/foundation/expressions/context-provider';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { RuntimeDefinitionAdapter } from '@library/form-engine/definition/runtime-definition-adapter';
import { provideTranslateService } from '@ngx-translate/core';
import { PrintForm, PrintFormConfig } from './print-form';

@Component({
  imports: [PrintForm],
  template: '@if (config(); as config) { <kn-print-form [config]="config" (done)="config.data && end()" /> }',
})
class Page {
  readonly config = signal<PrintFormConfig | undefined>(undefined);
  readonly end = vi.fn(() => this.config.set(undefined));
}

const report: Definition = {
  identifier: 'report',
  label: 'Report',
  fields: [
    {
      type: FieldType.Section,
      fields: [
        { type: FieldType.Text, identifier: 'title', label: 'Title' },
        { type: FieldType.Text, identifier: 'by', label: 'By', bindTo: "'somebody else'", showIf: 'title' },
        { type: FieldType.ImageList, identifier: 'photos', label: 'Photos' },
      ],
    },
  ],
};
const photos = ['1', '2', 'gone'].map((id) => ({ id, name: `${id}.png` }));
const pixel = 'data:image/svg+xml,<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"/>';

it('prints what the record holds, with every picture that can be had, and ends when the paper is drawn', async () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  const print = vi.fn(() => void dispatchEvent(new Event('beforeprint')));
  vi.spyOn(window, 'print').mockImplementation(print);
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      { provide: WindowWrapper, useValue: window },
      { provide: TenantClient, useValue: {} },
      { provide: DataLoaderFactory, useValue: {} },
      { provide: ContextProvider, useValue: { get: () => ({}) } },
      { provide: DataDisplayService, useExisting: KnDataDisplayService },
    ],
  });
  const page = TestBed.createComponent(Page);
  const record: FormData = { id: 'r', title: 'Plank', by: 'Ivo', photos, _seqId: 'INC-7', _state: 'Sent' };
  const definition = await TestBed.inject(RuntimeDefinitionAdapter).transform(report);
  const getUrl = async (id: string) => (id === 'gone' ? Promise.reject(new Error('Gone')) : `${pixel}#${id}`);
  const uploader = { getUrl } as PrintFormConfig['uploader'];
  page.componentInstance.config.set({ definition, data: record, uploader });
  const { title } = document;
  await expect.poll(() => print.mock.calls.length).toBe(1);
  expect(document.title).toBe('INC-7');
  const element: HTMLElement = page.nativeElement;
  expect(element.querySelectorAll('.picture')).toHaveLength(2);
  expect(record).toMatchObject({ title: 'Plank', by: 'Ivo' });
  expect(page.componentInstance.end).not.toHaveBeenCalled();
  dispatchEvent(new Event('afterprint'));
  await expect.poll(() => page.componentInstance.end.mock.calls.length).toBe(1);
  expect(document.title).toBe(title);
});
