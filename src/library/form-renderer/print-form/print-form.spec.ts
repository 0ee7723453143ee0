/*
 * Mounts PrintForm in a small host and checks what stands in the DOM once print has been called.
 * setUp replaces window.print with a mock that fires beforeprint, so printPage takes the dialog as
 * open and keeps the form on the page until afterprint. A test calls setUp, transforms a
 * definition with the injected adapter, sets the host's config and polls the mock before it looks
 * at the page. setUp has to come first, because the TestBed can't be configured once something has
 * been injected from it.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type {} from '@vitest/browser-playwright';
import { cdp, page as browser } from 'vitest/browser';
import {
  Client,
  Definition,
  Field,
  FieldTemplate,
  FieldType,
  FormData,
  FormStyle,
  LayoutDirection,
  ProjectContentOptions,
  TenantClient,
} from '@sdk';
import { DataDisplayService } from '@library/data/display/data-display-service';
import { DataLoaderFactory } from '@library/data/loaders/data-loader-factory';
import { KnDataDisplayService } from '@library/display/kn-data-display-service';
import { ContextProvider } from '@library/foundation/expressions/context-provider';
import { ThemeProvider } from '@library/kit/theme/theme-provider';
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

/**
 * The rule on `by` would yield 'somebody else', while the record holds 'Ivo'. That makes it
 * visible whether printing writes a computed value into the data.
 */
const report: Definition = {
  identifier: 'report',
  label: 'Report',
  fields: [
    {
      type: FieldType.Section,
      transitions: [{ source: 'Sent', target: 'Sent', action: 'Save' }],
      fields: [
        { type: FieldType.Text, identifier: 'title', label: 'Title' },
        { type: FieldType.Text, identifier: 'by', label: 'By', bindTo: "'somebody else'", showIf: 'title' },
        { type: FieldType.ImageList, identifier: 'photos', label: 'Photos' },
        { type: FieldType.Content, template: FieldTemplate.Alert, help: 'Danger' },
      ],
    },
  ],
};
/**
 * The id 'gone' is the one getUrl rejects below, so three photos lead to two pictures on paper.
 */
const photos = ['1', '2', 'gone'].map((id) => ({ id, name: `${id}.png` }));
/**
 * A data URL loads without a network. The id is added after '#' as a fragment, which keeps the
 * addresses distinct without changing the image.
 */
const pixel = 'data:image/svg+xml,<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"/>';

/** Lets the paper be looked at while the browser prints. */
function setUp(getRevisions = async (): Promise<FormData[]> => []) {
  // Without beforeprint, printPage would not wait for afterprint and the form could be gone before
  // a test has looked at it.
  const print = vi.fn(() => void dispatchEvent(new Event('beforeprint')));
  vi.spyOn(window, 'print').mockImplementation(print);
  // WindowWrapper is the real window, so the spy on print and the events dispatched by the tests
  // reach the same object that printPage uses.
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      { provide: WindowWrapper, useValue: window },
      { provide: TenantClient, useValue: {} },
      { provide: ThemeProvider, useValue: { theme: {} } },
      { provide: DataLoaderFactory, useValue: {} },
      { provide: ContextProvider, useValue: { get: () => ({}) } },
      { provide: DataDisplayService, useExisting: KnDataDisplayService },
      { provide: Client, useValue: { get: getRevisions, buildUrl: () => '' } },
      { provide: ProjectContentOptions, useValue: { projectId: 'p', preview: false } },
    ],
  });
  return { page: TestBed.createComponent(Page), print };
}

it('prints what the record holds, with every picture that can be had, and ends when the paper is drawn', async () => {
  // findUrl warns about the picture it can't get; the mock keeps that expected warning out of the
  // test output.
  vi.spyOn(console, 'warn').mockReturnValue();
  const { page, print } = setUp();
  const record: FormData = { id: 'r', title: 'Plank', by: 'Ivo', photos, _seqId: 'INC-7', _state: 'Sent' };
  const definition = await TestBed.inject(RuntimeDefinitionAdapter).transform(report);
  const getUrl = async (id: string) => (id === 'gone' ? Promise.reject(new Error('Gone')) : `${pixel}#${id}`);
  const uploader = { getUrl } as PrintFormConfig['uploader'];
  page.componentInstance.config.set({ definition, data: record, uploader });
  // Read while the form has yet to print, to compare with the title after printPage has put the
  // former one back.
  const { title } = document;
  await expect.poll(() => print.mock.calls.length).toBe(1);
  // `_seqId` goes before the definition's label, so the title is 'INC-7' and not 'Report'. It
  // stays until afterprint.
  expect(document.title).toBe('INC-7');
  const element: HTMLElement = page.nativeElement;
  expect(element.querySelectorAll('.picture')).toHaveLength(2);
  await expect.poll(() => element.querySelector('kn-message')?.className).toContain('error');
  expect(record).toMatchObject({ title: 'Plank', by: 'Ivo' });
  // beforeprint has been fired but afterprint has not, so printPage is still waiting and done must
  // not have been emitted.
  expect(page.componentInstance.end).not.toHaveBeenCalled();
  dispatchEvent(new Event('afterprint'));
  await expect.poll(() => page.componentInstance.end.mock.calls.length).toBe(1);
  expect(document.title).toBe(title);
});

it('waits for what actions have asked for, and shows in a summary what was chosen each time', async () => {
  const reason: Field = {
    type: FieldType.Choice,
    identifier: 'reason',
    label: 'Reason',
    options: ['Late', 'Torn', 'Wet'].map((name) => ({ identifier: name.toLowerCase(), name })),
  };
  const returns = { type: FieldType.ActionGroup, label: 'Returned', showOn: 'Return', fields: [reason] };
  const transitions = [{ source: 'Start', target: 'Start', action: 'Return' }];
  const form = { identifier: 'visit', fields: [{ type: FieldType.Section, transitions, fields: [returns] }] };
  // Two revisions of one record: index 0 gives 'late' with '1-x', index 1 gives 'torn' with '2-x'.
  // Both went through the action 'Return', so the summary has two answers to show for one field.
  const revisions: FormData[] = ['late', 'torn'].map((reason, index) => ({
    id: 'r',
    reason,
    _bucket: 'visits',
    _rev: `${index + 1}-x`,
    _action: 'Return',
    _state: 'Start',
    _history: [{ state: 'Start', action: 'Return' }],
    _lastModifiedAt: `2024-01-0${index + 1}T10:00:00.000+00:00`,
  }));
  const show = (media: string) => cdp().send('Emulation.setEmulatedMedia', { media });
  // Registered before the media type is changed, so that a failing test also puts it back; the
  // empty string ends the emulation.
  onTestFinished(async () => void (await show('')));
  await show('print');
  // Longer than paper waits for what is drawn last.
  const late = () =>
    new Promise<FormData[]>((resolve) => setTimeout(resolve, 400, structuredClone(revisions)));
  // The revisions take 400 ms, more than the 250 ms of `rest` in PrintForm. A print that went by
  // that delay alone would be recorded without the answers.
  const { page, print } = setUp(late);
  const answers = () =>
    [...page.nativeElement.querySelectorAll('dd')].map((element: HTMLElement) => element.innerText.trim());
  const printed: string[][] = [];
  // Takes the place of the mock from setUp and notes the answers at the moment of printing. It
  // fires no beforeprint, so printPage goes on without waiting for the end.
  print.mockImplementation(() => void printed.push(answers()));
  const definition = await TestBed.inject(RuntimeDefinitionAdapter).transform(form);
  // The config holds just the latest revision, so 'Late' can only come from the revisions that are
  // loaded. As `printed` only grows, a print that came too early would leave a wrong first entry
  // and the poll would never match.
  page.componentInstance.config.set({ definition, data: { ...revisions[1] }, summary: true });
  await expect.poll(() => printed).toEqual([['Late', 'Torn']]);
});

it.each([FieldTemplate.HorizontalTableMobile, FieldTemplate.VerticalTableMobile])(
  'shows the signatures of a list: %s',
  async (template) => {
    const fields = [{ type: FieldType.Signature, identifier: 'signed', label: 'Signed' }];
    const list = { type: FieldType.Repeat, identifier: 'present', template, fields };
    const transitions = [{ source: 'Start', target: 'Sent', action: 'Send' }];
    const form = { identifier: 'visit', fields: [{ type: FieldType.Section, transitions, fields: [list] }] };
    const { page, print } = setUp();
    const definition = await TestBed.inject(RuntimeDefinitionAdapter).transform(form);
    const signed = 'data:image/png;base64,AA';
    const data = { _state: 'Start', present: [{ signed }] };
    page.componentInstance.config.set({ definition, data });
    // No afterprint is fired here, so the form stays on the page for the check that follows.
    await expect.poll(() => print.mock.calls.length).toBe(1);
    // The stored value is itself a data URL and must reach the image unchanged, inside a table
    // cell.
    expect(page.nativeElement.querySelector('td img')?.src).toBe(signed);
  },
);

it.each([FieldTemplate.Radio, FieldTemplate.Checkbox])(
  'leaves no room in a summary for what nobody chose: %s',
  async (template) => {
    // Puts the viewport back for the tests that come after, also when this one fails.
    onTestFinished(() => browser.viewport(414, 896));
    await browser.viewport(1000, 800);
    const isOne = template === FieldTemplate.Radio;
    const names = ['Late', 'Torn', 'Wet', 'Worn'];
    // The four options in two columns need more than one row. Any room kept for the three that
    // were not chosen would make the parent taller than the chosen one.
    const field: Field = {
      type: isOne ? FieldType.Choice : FieldType.MultiChoice,
      identifier: 'found',
      template,
      columnCount: 2,
      layoutDirection: LayoutDirection.Column,
      options: names.map((name) => ({ identifier: name, name })),
    };
    const transitions = [{ source: 'Start', target: 'Sent', action: 'Send' }];
    const form = { identifier: 'visit', fields: [{ type: FieldType.Section, transitions, fields: [field] }] };
    const { page, print } = setUp();
    const definition = await TestBed.inject(RuntimeDefinitionAdapter).transform(form);
    // Where the theme wants inputs on all pages.
    TestBed.inject(ThemeProvider).theme['formStyle'] = FormStyle.FullForm;
    // A single choice stores the identifier itself, a multiple choice an array of them; 'Worn' is
    // the last option in both cases.
    const data = { _state: 'Start', found: isOne ? 'Worn' : ['Worn'] };
    page.componentInstance.config.set({ definition, data, summary: true });
    await expect.poll(() => print.mock.calls.length).toBe(1);
    const chosen: HTMLElement = page.nativeElement.querySelector('.checked');
    // Equal heights mean that the chosen option alone fills its parent.
    expect(chosen.parentElement!.offsetHeight).toBe(chosen.offsetHeight);
  },
);
