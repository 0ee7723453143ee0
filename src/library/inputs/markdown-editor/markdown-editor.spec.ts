import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { page, userEvent } from 'vitest/browser';
import { WindowResizeEventHandler } from '@library/foundation/device/window-resize-event-handler';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { ClipboardService } from '@library/kit/clipboard/clipboard-service';
import { MarkdownProvider } from '@library/kit/markdown/markdown-provider';
import { openInput } from '../testing/open-input';
import { MarkdownEditor } from './markdown-editor';

const field = page.getByLabelText('Notes');
const area = () => field.element() as HTMLTextAreaElement;
/**
 * No translations are loaded, so a button's accessible name is the dictionary key itself.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true });
const type = (keys: string) => userEvent.keyboard(keys);

async function open(inputs = {}, copied: string | Error = '') {
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      WindowResizeEventHandler,
      { provide: MarkdownProvider, useValue: { render: async (text: string) => `Read: ${text}` } },
      {
        provide: ClipboardService,
        useValue: {
          // An Error given as the copied text stands for a clipboard that refuses.
          getText: () => (copied instanceof Error ? Promise.reject(copied) : Promise.resolve(copied)),
        },
      },
    ],
  });
  const opened = await openInput(MarkdownEditor, { label: 'Notes', ...inputs });
  // Keys go to whatever has the focus, so the field needs it before a test types.
  await field.click();
  return { ...opened, editor: opened.input as MarkdownEditor };
}

it('takes back each action in one step', async () => {
  const { input } = await open();
  await type('Mind the ');
  await button(CommonTK.MarkdownEditorBoldLabel).click();
  await type('gap{Control>}a{/Control}');
  await button(CommonTK.MarkdownEditorItalicLabel).click();
  expect(input.value).toBe('*Mind the **gap***');
  // Each undo takes back one action: first the outer asterisks, then the typed "gap", then the
  // empty bold markers. Setting the field's value from code would lose this history.
  await type('{Control>}z{/Control}');
  expect(input.value).toBe('Mind the **gap**');
  await type('{Control>}z{/Control}');
  expect(input.value).toBe('Mind the ****');
  await type('{Control>}z{/Control}');
  expect(input.value).toBe('Mind the ');
});

it('goes on with a list, and takes that back together with the key', async () => {
  const { input, reported } = await open();
  await type('- plank{Enter}{Tab}nail');
  expect(input.value).toBe('- plank\n\t- nail');
  expect(reported.at(-1)).toBe(input.value);
  // The first Enter adds an empty item at depth one, the second moves it out to "- ", and the
  // third removes that marker and leaves an empty line. One undo then brings "- " back, as marker
  // and key were a single edit.
  await type('{Enter}{Enter}{Enter}');
  expect(input.value).toBe('- plank\n\t- nail\n\n');
  await type('{Control>}z{/Control}');
  expect(input.value).toBe('- plank\n\t- nail\n- ');
});

it('keeps the text where an action changes nothing', async () => {
  const { editor } = await open();
  // The second Tab would put the item two levels below "plank", but one level is the limit, so the
  // text comes out the same. The edit must then delete nothing, or the last character would go.
  await type('- plank{Enter}{Tab}{Tab}');
  expect(editor.value).toBe('- plank\n\t- ');
  await type('nail');
  editor.changeTextSize('');
  expect(editor.value).toBe('- plank\n\t- nail');
});

it.each([
  ['{Shift>}{Tab}{/Shift}', 'back'],
  ['{Escape}{Tab}', 'on'],
])('is left by %s', async (keys) => {
  const { input } = await open({ value: 'a' });
  await type(keys);
  await expect.element(field).not.toHaveFocus();
  expect(input.value).toBe('a');
});

it.each([
  ['websiteLink', 'https://tides.example/a', '[tides](https://tides.example/a)'],
  ['websiteLink', 'https://tides.example is down', '[tides](https://)'],
  ['emailLink', 'ada@harbour.example', '[tides](mailto:ada@harbour.example)'],
  ['telLink', '020 794 60000', '[tides](tel:020-794-60000)'],
  ['telLink', new Error('Refused'), '[tides](tel:)'],
] as const)('%s with %s in the clipboard gives %s', async (action, copied, expected) => {
  const { editor } = await open({ value: 'tides' }, copied);
  // With the whole word selected the brackets go around it, and it has to stay selected
  // afterwards.
  area().select();
  await editor[action]();
  expect(editor.value).toBe(expected);
  expect(getSelection()!.toString()).toBe('tides');
});

it.each([
  ['the focus is elsewhere', '{Escape}{Tab}'],
  ['the text is another', '!'],
])('drops a link that the clipboard gives when %s', async (_, keys) => {
  const { editor } = await open({ value: 'tides' });
  const copied = Promise.withResolvers<string>();
  vi.spyOn(TestBed.inject(ClipboardService), 'getText').mockReturnValue(copied.promise);
  // Not awaited: the link is now waiting for the clipboard, and the keys that follow are what the
  // user does meanwhile.
  const link = editor.websiteLink();
  await type(keys);
  // Taken after the keys, so the comparison shows that the late answer neither changed the text
  // nor pulled the focus back.
  const [{ value }, focused] = [editor, document.activeElement];
  copied.resolve('https://tides.example');
  await link;
  expect([editor.value, document.activeElement]).toEqual([value, focused]);
});

it('shows how the text will be read, and leaves it alone meanwhile', async () => {
  const { editor } = await open({ value: 'a', preview: true });
  await button(CommonTK.MarkdownEditorPreviewLabel).click();
  await expect.element(page.getByText('Read: a')).toBeVisible();
  await expect.element(field).not.toBeVisible();
  await expect.element(button(CommonTK.MarkdownEditorBoldLabel)).toBeDisabled();
  // Called past the disabled buttons, to show that the edit itself refuses during a preview.
  editor.insertCustom('b');
  expect(editor.value).toBe('a');
});

it('offers headings and, where there is no room, menus', async () => {
  await page.viewport(390, 800);
  const { input } = await open({ value: 'Safety' });
  await button(CommonTK.MarkdownEditorTextStylesLabel).click();
  await page.getByRole('menuitem', { name: CommonTK.MarkdownEditorHeading2Label, exact: false }).click();
  expect(input.value).toBe('## Safety');
  await expect.element(field).toHaveFocus();
  await button(CommonTK.MarkdownEditorListsLabel).click();
  await page.getByRole('menuitem', { name: CommonTK.MarkdownEditorBulletListLabel }).click();
  // The marker goes in at the caret, which stands behind "Safety", and not at the start of the
  // line.
  expect(input.value).toBe('## Safety- ');
});
