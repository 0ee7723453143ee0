/*
 * Drives the link input through its dialog in a real browser, with the content and the upload
 * replaced by fakes. `edit` opens the dialog and returns the list of reported links, which fills
 * as the test goes on, so it is compared only after the last step. Forms can be found, while each
 * request for pages fails as it does without a network. The tests cover choosing, titles, unsaved
 * changes, forbidden addresses and removal.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { ContentLinkFormData, LinkContentType, PublishedContent } from '@sdk';
import { page, userEvent } from 'vitest/browser';
import { DataDisplayService } from '@library/data/display/data-display-service';
import { KnDataDisplayService } from '@library/display/kn-data-display-service';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { SmartFormsTK } from '@library/foundation/dictionaries/smart-forms';
import { FileUploader } from '@library/foundation/forms/file-uploader';
import { openInput } from '../testing/open-input';
import { ContentLink } from './content-link';

const { Attachment, Form, Page, Url } = LinkContentType;

const forms = [
  { identifier: 'incident', label: 'Incident report' },
  { identifier: 'inspection', label: 'Site inspection' },
];
/**
 * Forms come back unfiltered whatever the query is, so a test picks its option by name and doesn't
 * depend on the search text.
 */
const content = {
  queryForms: vi.fn(async () => forms),
  queryPages: vi.fn(() => Promise.reject(new TypeError('Failed to fetch'))),
  // Answers with "Site inspection" for any id, which is the name that the last test expects beside
  // the link's own title.
  getForm: async () => forms[1],
  getPage: () => Promise.reject(new TypeError('Failed to fetch')),
};
const uploader = { upload: vi.fn(async () => ({ id: 'f1' })) };

const opener = page.getByRole('button', { name: 'See also', exact: false });
const type = page.getByLabelText(CommonTK.ContentTypeTypeLabel);
const title = page.getByLabelText(SmartFormsTK.ContentTypeTitleLabel);
const target = (label: string) => page.getByLabelText(label, { exact: true });
/**
 * Where several buttons bear the name, the last in the document is pressed, which matters once a
 * question stands over the dialog.
 */
const press = (name: string) => page.getByRole('button', { name, exact: true }).last().click();
const save = () => press(SharedTermsTK.ActionSave);

/**
 * Without allowed types the list is empty, which offers all of them.
 */
async function edit(value?: ContentLinkFormData, allowedTypes: string[] = []) {
  TestBed.configureTestingModule({
    providers: [
      provideRouter([]),
      provideTranslateService(),
      { provide: DataDisplayService, useExisting: KnDataDisplayService },
      { provide: PublishedContent, useValue: content },
      { provide: FileUploader, useValue: uploader },
    ],
  });
  const opened = await openInput(ContentLink, { label: 'See also', value, allowedTypes });
  await opener.click();
  return opened.reported;
}

/**
 * The input for the target is labelled like the chosen type, so `kind` first selects the type and
 * then finds its input.
 */
async function choose(kind: string, name: string) {
  await userEvent.selectOptions(type, kind);
  await target(kind).click();
  await page.getByRole('option', { name }).click();
}

beforeEach(() => void vi.spyOn(console, 'warn').mockReturnValue());

it('leads to a form, and is called like it', async () => {
  const reported = await edit();
  await choose(CommonTK.ContentTypeFormLabel, 'Incident report');
  await expect.element(title).toHaveValue('Incident report');
  // The title was filled in by the first choice and not typed, so the second choice may replace
  // it.
  await target(CommonTK.ContentTypeFormLabel).fill('ins');
  await page.getByRole('option', { name: 'Site inspection' }).click();
  await save();
  expect(reported).toEqual([{ type: Form, id: 'inspection', label: 'Site inspection' }]);
  await expect.element(page.getByText(`${CommonTK.ContentTypeFormLabel} / Site inspection`)).toBeVisible();
  // Once the dialog has closed, the focus is back on the button that opened it.
  await expect.element(opener).toHaveFocus();
});

it('leads to a file', async () => {
  const reported = await edit();
  await userEvent.selectOptions(type, CommonTK.ContentTypeAttachmentLabel);
  const input = document.querySelector('input[type=file]')!;
  await userEvent.upload(input, new File(['%PDF'], 'rules.pdf', { type: 'application/pdf' }));
  await page.getByText(SmartFormsTK.ContentTypeUseViewerLabel).click();
  await save();
  // The name of the uploaded file serves twice: as the title, since none was typed, and as
  // `fileType`. The id is the one that the fake upload returned.
  expect(reported).toEqual([
    { type: Attachment, id: 'f1', label: 'rules.pdf', fileType: 'rules.pdf', useViewer: true },
  ]);
});

it('keeps the title that the user has typed, until the link is to be of another type', async () => {
  await edit();
  await userEvent.selectOptions(type, CommonTK.ContentTypeFormLabel);
  await title.fill('Read this');
  await choose(CommonTK.ContentTypeFormLabel, 'Incident report');
  await expect.element(title).toHaveValue('Read this');
  // Another type makes the old target meaningless, so the title goes with it, even one that was
  // typed.
  await userEvent.selectOptions(type, CommonTK.ContentTypeUrlLabel);
  await expect.element(title).toHaveValue('');
  await expect.element(target(CommonTK.ContentTypeUrlLabel)).toHaveValue('');
});

it('asks before it gives up what was changed', async () => {
  const link = { type: Url, id: 'tides.example', label: 'Tides' };
  const reported = await edit(link);
  // Nothing was changed yet, so the dialog closes without a question.
  await press(SharedTermsTK.ActionClose);
  await expect.element(title).not.toBeInTheDocument();
  await opener.click();
  await title.fill('Tides today');
  await press(SharedTermsTK.ActionClose);
  // "No" returns to the dialog with the changed title still in it.
  await press(CommonTK.NoLabel);
  await expect.element(title).toHaveValue('Tides today');
  // Escape asks the same question as the close button.
  await userEvent.keyboard('{Escape}');
  await press(CommonTK.YesLabel);
  await expect.element(title).not.toBeInTheDocument();
  expect(reported).toEqual([]);
});

it('leads to a web address, but to none that runs a script', async () => {
  const reported = await edit(undefined, [Url]);
  // Saving an empty form only shows what is missing; the list at the end proves that nothing was
  // reported.
  await save();
  await expect.element(page.getByText(SharedTermsTK.ValidatorValueRequired)).toBeVisible();
  await userEvent.selectOptions(type, CommonTK.ContentTypeUrlLabel);
  await title.fill('Tides');
  // The second address has a leading space and mixed case, so a plain comparison with the start of
  // the text would let it through.
  for (const address of ['javascript:alert(1)', ' JavaScript:alert(1)', 'data:text/html,x', 'vbscript:x']) {
    await target(CommonTK.ContentTypeUrlLabel).fill(address);
    await save();
    await expect.element(page.getByText(SharedTermsTK.ValidatorInvalidWebsite)).toBeVisible();
  }
  // An address without a scheme is accepted and stored just as it was typed.
  await target(CommonTK.ContentTypeUrlLabel).fill('tides.example/harbour');
  await save();
  expect(reported).toEqual([{ type: Url, id: 'tides.example/harbour', label: 'Tides' }]);
});

it('says what can’t be chosen without a network, and keeps the link that is there', async () => {
  const link = { type: Page, id: 'rules', label: 'Safety rules' };
  const reported = await edit(link);
  // The page's own name can't be fetched here, so the title of the link stands in for it.
  await expect.element(target(CommonTK.ContentTypePageLabel)).toHaveValue('Safety rules');
  // Clearing the input makes it look for pages, and only that failure is announced. Closing
  // afterwards must leave the stored link alone.
  await press(SharedTermsTK.SearchActionClear);
  await expect.element(page.getByRole('alert')).toHaveTextContent(CommonTK.ContentLinkErrorLoad);
  await press(SharedTermsTK.ActionClose);
  expect(reported).toEqual([]);
});

it('shows the name of what it leads to, and can be removed', async () => {
  const reported = await edit({ type: Form, id: 'inspection', label: 'Once a week' });
  // The target shows the name fetched for the form, while the title keeps the link's own text.
  await expect.element(target(CommonTK.ContentTypeFormLabel)).toHaveValue('Site inspection');
  await expect.element(title).toHaveValue('Once a week');
  await press(SharedTermsTK.ActionClear);
  // A removed link is reported once, as undefined.
  expect(reported).toEqual([undefined]);
});
