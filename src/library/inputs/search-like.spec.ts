/*
 * Drives the three inputs that search, Autocomplete, Chips and SearchResult, the way a user does,
 * and compares what they show, report and ask for. The first group runs for Autocomplete and Chips
 * alike, then each input has its own. The tests play the server: they wait for a search and bind
 * new options as its answer. Typing and leaving take effect after a delay, so a result is polled
 * for, while an absence is checked after a fixed wait.
 */
import { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { KnControl } from '@library/controls/kn-control';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { focusQuietly } from '@library/kit/modal/quiet-focus';
import { provideTranslateService } from '@ngx-translate/core';
import { page, userEvent } from 'vitest/browser';
import { Autocomplete } from './autocomplete/autocomplete';
import { Chips } from './chips/chips';
import { SearchResult } from './search-result/search-result';
import { openInput } from './testing/open-input';

/**
 * Options, values and expected results share these objects, so a test must not change them.
 */
const mason = { id: 1, name: 'Mason' };
const joiner = { id: 2, name: 'Joiner' };
const trades = [mason, joiner];

const field = () => page.getByLabelText('Trade').first();
const elsewhere = () => page.getByRole('button', { name: 'Elsewhere' });
/**
 * Without exact a name would also match longer ones that contain it.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true });
/**
 * Includes the notes that the list shows in place of options, as they have the role of an option
 * too.
 */
const rows = () => texts('option');
const chips = () => [...document.querySelectorAll('.kn-chip')].map((chip) => chip.textContent.trim());
/**
 * The keys go to whatever has the focus, so a test has to enter the field first.
 */
const press = (keys: string) => userEvent.keyboard(keys);
/**
 * Reads what is there at this moment. Where a change is still to come, the function itself is
 * handed to expect.poll.
 */
const texts = (role: string) =>
  page
    .getByRole(role)
    .elements()
    .map((element) => element.textContent.trim());

/** However slow the machine is, nothing comes between these texts of the field. */
function typeAtOnce(...typed: string[]): void {
  const element = field().element() as HTMLInputElement;
  // Nothing is awaited in this loop, so no timer of the search box can fire between two texts.
  for (const text of typed) {
    element.value = text;
    element.dispatchEvent(new InputEvent('input', { bubbles: true }));
  }
}

type SearchInput = Autocomplete | Chips | SearchResult;

async function open(type: Type<SearchInput>, inputs: Record<string, unknown> = {}) {
  // The inputs of a test are spread last and win over these, for example a debounce of 500 or a
  // nameProperty of undefined.
  const opened = await openInput<SearchInput>(type, {
    label: 'Trade',
    nameProperty: 'name',
    debounce: 20,
    ...inputs,
  });
  const searches: unknown[] = [];
  // Subscribing is left to the test because it changes the behaviour: an input whose searches
  // nobody hears treats its options as a fixed list.
  const listen = () => opened.input.searchChange.subscribe((text) => searches.push(text));
  return { ...opened, searches, listen };
}

beforeEach(() => TestBed.configureTestingModule({ providers: [provideTranslateService()] }));

describe.each([Autocomplete, Chips])('a search with %o', (type) => {
  it('asks for each text once, when the typing pauses', async () => {
    const { searches, listen } = await open(type);
    listen();
    await field().click();
    // Entering the empty field already asks once, for the empty text.
    await expect.poll(() => searches).toEqual(['']);
    typeAtOnce('m', 'ma', 'mas');
    await expect.poll(() => searches).toEqual(['', 'mas']);
    // The pause ends with 'mas' again, the text that was asked for last, so no third search
    // follows.
    typeAtOnce('maso', 'mas');
    // Ten times the debounce, enough for an unwanted search to show up.
    await new Promise((resolve) => setTimeout(resolve, 200));
    expect(searches).toEqual(['', 'mas']);
  });

  it('asks again for the text that was typed before the field was left', async () => {
    const { searches, listen } = await open(type);
    listen();
    await field().click();
    await press('mas');
    await expect.poll(() => searches.at(-1)).toBe('mas');
    await elsewhere().click();
    // Emptying the field must also make the search box forget its last text. Otherwise 'mas' would
    // equal it later, and endTyping would return without asking.
    await expect.element(field()).toHaveValue('');
    await field().click();
    // Empties the array in place, because the subscription goes on pushing into this very one.
    searches.length = 0;
    await press('mas');
    await expect.poll(() => searches).toContain('mas');
  });

  it('says that nothing was chosen for a text that goes, until the field is used again', async () => {
    const { input } = await open(type, { options: trades });
    const note = page.getByRole('status');
    await field().click();
    await press('Maso{Tab}');
    await expect.element(note).toHaveTextContent(CommonTK.SearchNothingChosenMessage);
    // The text was no pick, so the value stays null; the note alone doesn't make the control
    // invalid.
    expect([input.value, input.control.valid]).toEqual([null, true]);
    await field().click();
    await expect.element(note).not.toBeInTheDocument();
    await press('Mason{Enter}{Tab}');
    // The field counts as left only 100 ms after the blur, so a note needs more than that to
    // appear.
    await new Promise((resolve) => setTimeout(resolve, 200));
    await expect.element(note).not.toBeInTheDocument();
  });

  it('asks for a word without the blank that a phone puts behind it', async () => {
    const { searches, listen } = await open(type);
    listen();
    await field().click();
    typeAtOnce('Mason ');
    await expect.poll(() => searches).toEqual(['', 'Mason']);
  });

  it('goes on when the focus is soon back', async () => {
    const { input, searches, listen } = await open(type);
    listen();
    await field().click();
    const element = document.activeElement as HTMLElement;
    // Both happen within one task: the focus clears the timer that the blur has set, and the field
    // is never left. The 150 ms below outlast that timer.
    element.blur();
    element.focus();
    await new Promise((resolve) => setTimeout(resolve, 150));
    expect(input.focused()).toBe(true);
    await press('m');
    await expect.poll(() => searches.at(-1)).toBe('m');
  });

  it('keeps its text while only the window is left', async () => {
    const { input } = await open(type, { options: trades, allowCustom: true });
    await field().click();
    await press('Maso');
    // The field is still the active element when this event arrives, just as when the user turns
    // to another window. The search box ignores such a blur. Had it counted as leaving, Chips
    // would have taken 'Maso' as a free text.
    document.activeElement!.dispatchEvent(new FocusEvent('blur'));
    await new Promise((resolve) => setTimeout(resolve, 200));
    await expect.element(field()).toHaveValue('Maso');
    expect(input.value).toBeNull();
  });

  it('asks for no text that is too short', async () => {
    // A text, as a plain attribute in a template would give it; it has to work as the number 2.
    const { searches, listen } = await open(type, { minSearchLength: '2' });
    listen();
    await field().click();
    await press('m');
    // One letter is too short: a note stands in the list, and nothing is asked. The empty text on
    // entering wasn't asked for either, as the searches below show.
    await expect.poll(rows).toEqual([SharedTermsTK.SearchLabelMinSearchLength]);
    await press('a');
    await expect.poll(() => searches).toEqual(['ma']);
  });

  it('offers a fixed list when nobody searches', async () => {
    const { bind } = await open(type, { disabled: true, options: trades });
    await expect.element(field()).toBeDisabled();
    bind({ disabled: false });
    await field().click();
    await press('xyz');
    // Nobody listens for searches, so 'xyz' neither asks for anything nor filters the list.
    await expect.poll(rows).toEqual(['Mason', 'Joiner']);
  });
});

describe('kn-autocomplete', () => {
  it('picks an option, and keeps it whatever else is typed', async () => {
    const { input, reported } = await open(Autocomplete, { options: trades });
    await field().click();
    // The first option is active when the list opens, so one step down leads to Joiner.
    await press('{ArrowDown}{Enter}');
    await expect.element(field()).toHaveValue('Joiner');
    expect([input.value, input.control.dirty]).toEqual([joiner, true]);
    // One more letter is no pick: leaving puts the name of the value back, and nothing is reported
    // a second time.
    await press('y{Tab}');
    await expect.element(field()).toHaveValue('Joiner');
    expect(reported).toEqual([joiner]);
  });

  it('keeps the focus when an option is clicked, so that Tab goes on from there', async () => {
    await open(Autocomplete, { options: trades });
    await field().click();
    await page.getByRole('option', { name: 'Joiner' }).click();
    await expect.element(field()).toHaveValue('Joiner');
    await expect.element(field()).toHaveFocus();
    expect(rows()).toEqual([]);
  });

  it('takes no option of an earlier text for the answer to Enter', async () => {
    const { reported, searches, listen, bind } = await open(Autocomplete);
    listen();
    await field().click();
    await press('m');
    await expect.poll(() => searches.at(-1)).toBe('m');
    bind({ options: trades });
    await expect.poll(rows).toEqual(['Mason', 'Joiner']);
    // Enter follows before the pause has ended, while the rows still answer the text 'm'.
    await press('j{Enter}');
    await expect.poll(() => searches.at(-1)).toBe('mj');
    // Now 'mj' has been asked for but not answered, so Enter still must not pick Mason.
    await press('{Enter}');
    expect(reported).toEqual([]);
    // The first options after the search for 'mj' are its answer, and from here on Enter picks.
    bind({ options: [joiner] });
    await expect.poll(rows).toEqual(['Joiner']);
    await press('{Enter}');
    expect(reported).toEqual([joiner]);
  });

  it('offers nothing that a search finds after the pick', async () => {
    const { searches, listen, bind } = await open(Autocomplete);
    listen();
    await field().click();
    await press('m');
    bind({ options: trades });
    await press('a');
    await expect.poll(() => searches.at(-1)).toBe('ma');
    // Picked from the rows for 'm' while the search for 'ma' is still open.
    await page.getByRole('option', { name: 'Mason' }).click();
    await expect.element(field()).toHaveValue('Mason');
    // The late answer to 'ma' must not open the list again after the pick.
    bind({ options: [mason] });
    await new Promise((resolve) => setTimeout(resolve, 100));
    expect(rows()).toEqual([]);
    // Typing ends that silence: 'Maso' is asked for, and its answer is offered.
    await press('{Backspace}');
    await expect.poll(() => searches.at(-1)).toBe('Maso');
    bind({ options: trades });
    await expect.poll(rows).toEqual(['Mason', 'Joiner']);
  });

  it.each([
    ['press', () => field().click()],
    ['double press', () => field().dblClick()],
    [
      'second press',
      () =>
        field()
          .click()
          .then(() => field().click()),
    ],
    ['Tab', () => press('{Tab}')],
  ])('selects its text when a %s enters it, for the next one', async (_, enter) => {
    const { searches, listen } = await open(Autocomplete, { value: mason });
    listen();
    await enter();
    // Replaces the marked 'Mason'. With the cursor at its end the search would be for 'Masonjo'.
    await press('jo');
    await expect.poll(() => searches.at(-1)).toBe('jo');
  });

  it.each([
    ['elsewhere', [50]],
    ['for the third time', [1, 1]],
  ])(
    'takes the cursor where a press %s on its marked text points, to correct a letter',
    async (_, before) => {
      const { searches, listen } = await open(Autocomplete, { value: mason });
      listen();
      const element = field().element() as HTMLInputElement;
      // Each of these presses must leave all five letters of 'Mason' marked. One at 50 is followed
      // by a press at another place, two at 1 by a third at the same place.
      for (const x of before) {
        await field().click({ position: { x, y: 10 } });
        await expect.poll(() => element.selectionEnd! - element.selectionStart!).toBe(5);
      }
      await field().click({ position: { x: 1, y: 10 } });
      // The cursor stands before the M: Delete takes that letter away, and the J makes it 'Jason'.
      await press('{Delete}J');
      await expect.poll(() => searches.at(-1)).toBe('Jason');
    },
  );

  it.each([
    [10, 60],
    [60, 10],
  ])(
    'leaves a part marked that was pulled from %i to %i, also where it was pressed before',
    async (from, to) => {
      await open(Autocomplete, { value: mason });
      const element = field().element() as HTMLInputElement;
      // Events sent by code mark no text in the browser. Their clientX only tells the component
      // where the pointer was, and the marking is set by hand below.
      const send = (type: string, clientX: number) =>
        element.dispatchEvent(new PointerEvent(type, { clientX, bubbles: true }));
      element.focus();
      // A press without movement marks the whole text and makes 10 the place of the last press,
      // which the cases then start from or end at.
      for (const type of ['pointerdown', 'click']) send(type, 10);
      await expect.poll(() => element.selectionEnd).toBe(5);
      send('pointerdown', from);
      element.setSelectionRange(0, 3);
      send('click', to);
      // Lets work that the click has put off run first; it must not widen the marked part from
      // three letters to five.
      await new Promise((resolve) => setTimeout(resolve));
      expect([element.selectionStart, element.selectionEnd]).toEqual([0, 3]);
    },
  );

  it('offers nothing beside its value until somebody types', async () => {
    const { searches, listen, bind } = await open(Autocomplete, { value: mason });
    listen();
    // An empty list, which would show the note of no results if the field offered anything here.
    bind({ options: [] });
    await field().click();
    await expect.element(field()).toHaveFocus();
    await TestBed.tick();
    expect([rows(), searches]).toEqual([[], []]);
  });

  it.each([
    ['its text is emptied', () => userEvent.clear(field())],
    ['its button is pressed', () => button(SharedTermsTK.SearchActionClear).click()],
  ])('is cleared when %s', async (_, clear) => {
    const { searches, listen, reported } = await open(Autocomplete, { value: mason });
    listen();
    await clear();
    // Both ways report undefined, not null, and ask once for the empty text.
    await expect.poll(() => [reported, searches]).toEqual([[undefined], ['']]);
    await expect.element(field()).toHaveFocus();
  });

  it('is cleared also when the field is left at once', async () => {
    // The debounce is longer than the 100 ms after which the field counts as left, so the clearing
    // can't wait for its pause: leaving has to end the typing early.
    const { reported } = await open(Autocomplete, { value: mason, debounce: 500 });
    await userEvent.clear(field());
    await press('{Tab}');
    await expect.poll(() => reported).toEqual([undefined]);
  });

  it('shows what code writes, and asks for an answer only once it is left', async () => {
    // Valid with any truthy value; its message shows when the page asks for an answer.
    const rule = ({ value }: { value: unknown }) => (value ? null : { message: 'Choose a trade' });
    const { input } = await open(Autocomplete, { control: new KnControl(rule) });
    (input as Autocomplete).control.setValue(mason);
    await expect.element(field()).toHaveValue('Mason');
    input.control.setValue(null);
    // The value is gone and the rule broken, but code did that and not the user, so no message
    // appears yet.
    expect(document.body.textContent).not.toContain('Choose a trade');
    await field().click();
    await press('m');
    await new Promise((resolve) => setTimeout(resolve, 100));
    expect(document.body.textContent).not.toContain('Choose a trade');
    await press('{Tab}');
    await expect.element(page.getByText('Choose a trade')).toBeVisible();
    // Leaving brings the message out, but typing 'm' changed no value and so didn't make the
    // control dirty.
    expect(input.control.dirty).toBe(false);
  });

  it('holds a press up for a text that was not picked, and the answers of a menu that it opens', async () => {
    const { fixture, input } = await open(Autocomplete, { options: trades });
    const [root] = (fixture.nativeElement as HTMLElement).children;
    const seen: [string, boolean][] = [];
    // Notes the validity at this very moment, because a control that is held up becomes valid
    // again later.
    const note = (name: string) => seen.push([name, input.control.valid]);
    elsewhere()
      .element()
      .addEventListener('click', () => {
        note('press');
        // Shuts the input off as an opened menu does with the page behind it. The button itself
        // lies outside this element and can still be pressed.
        root.toggleAttribute('inert', true);
      });
    await field().click();
    await press('Maso{Escape}');
    await elsewhere().click();
    await expect.element(page.getByText(CommonTK.SearchNothingChosenMessage)).toBeInTheDocument();
    root.toggleAttribute('inert', false);
    // The menu has closed, and what is chosen in it must still find the control invalid.
    note('answer');
    (field().element() as HTMLElement).focus();
    await press('Slat{Escape}');
    await elsewhere().click();
    // Waits until the field counts as left, so that the next press is a new one and not part of
    // the leaving.
    await expect.poll(input.focused).toBe(false);
    root.toggleAttribute('inert', false);
    await elsewhere().click();
    // The first text holds up the press and the answer that follows it. The second text holds up
    // its own press, and the press after that goes through.
    expect(seen).toEqual([
      ['press', false],
      ['answer', false],
      ['press', false],
      ['press', true],
    ]);
  });

  it('blames nobody for the name of a value that has changed while the field was in use', async () => {
    const { input, bind } = await open(Autocomplete, { options: trades, value: mason });
    await field().click();
    // The field still shows 'Mason' while the value is Joiner already. A text that differs from
    // the name of the value is thus not always a typed one.
    bind({ value: joiner });
    await press('{Tab}');
    await expect.element(field()).toHaveValue('Joiner');
    expect(document.body.textContent).not.toContain(CommonTK.SearchNothingChosenMessage);
    expect(input.control.valid).toBe(true);
  });

  it('says that nothing was chosen also for a text whose search had to be repeated', async () => {
    const { input, searches, listen, bind } = await open(Autocomplete);
    // Reads the validity during the click, and as a mock it remembers what it returned for the
    // check below.
    const isHeldUp = vi.fn(() => !input.control.valid);
    elsewhere().element().addEventListener('click', isHeldUp);
    listen();
    await field().click();
    await press('mas');
    await expect.poll(() => searches.at(-1)).toBe('mas');
    bind({ failure: 'No answer' });
    // The retry button takes the focus away, but the user is still at his search: the text has to
    // come back, and no message may show.
    await button(SharedTermsTK.ActionRetry).click();
    await expect.element(field()).toHaveValue('mas');
    const message = page.getByText(CommonTK.SearchNothingChosenMessage).first();
    await expect.element(message).not.toBeInTheDocument();
    bind({ failure: undefined });
    await elsewhere().click();
    // Once the user really goes elsewhere, the repeated text counts as not chosen, like any other.
    expect(isHeldUp).toHaveReturnedWith(true);
    await expect.element(message).toBeVisible();
  });

  it('tells who is led back at once why, until he types', async () => {
    const { input } = await open(Autocomplete, { options: trades });
    const isHeldUp = vi.fn(() => !input.control.valid);
    // Acts like a page that refuses to go on with an invalid control and puts the focus back into
    // its field within the same click.
    const leadBack = () => isHeldUp() && focusQuietly(field().element() as HTMLElement);
    elsewhere().element().addEventListener('click', leadBack);
    await field().click();
    await press('Maso{Escape}');
    await elsewhere().click();
    const note = page.getByRole('status').filter({ hasText: CommonTK.SearchNothingChosenMessage });
    await expect.element(note).toBeVisible();
    await elsewhere().click();
    // The same text holds up one press only; the second goes through although nothing was changed.
    expect(isHeldUp.mock.results.map(({ value }) => value)).toEqual([true, false]);
    await field().click();
    await press('Mas');
    await expect.element(note).not.toBeInTheDocument();
  });

  it('takes back what it said once it is entered', async () => {
    const { input, bind } = await open(Autocomplete, { value: mason });
    bind({ options: trades });
    await field().click();
    await press('x{Escape}');
    // This press takes the focus from the field, whose text was not picked, and then leads it
    // back. The control must not stay invalid from that short absence.
    await button(SharedTermsTK.SearchActionClear).click();
    await expect.element(field()).toHaveFocus();
    expect(input.control.valid).toBe(true);
  });

  it('warns of a record that it can’t name', async () => {
    const warn = vi.spyOn(console, 'warn').mockReturnValue();
    // The undefined overrides the default of open(), so the record has no property to be shown by.
    await open(Autocomplete, { nameProperty: undefined, value: mason });
    expect(warn).toHaveBeenCalledWith(
      'KnAutocomplete: (with null nameProperty) incompatible value is being set',
      mason,
    );
  });
});

describe('kn-search-result', () => {
  it('hands on each record that is picked, and nothing else', async () => {
    const { searches, listen, reported, bind } = await open(SearchResult);
    listen();
    await field().click();
    await press('ma');
    await expect.poll(() => searches.at(-1)).toBe('ma');
    bind({ options: trades });
    await expect.poll(rows).toEqual(['Mason', 'Joiner']);
    await press('{Enter}');
    await expect.element(field()).toHaveValue('');
    // The pick empties the text, which asks for the empty text anew; the value reported is the
    // record alone.
    expect([reported, searches.at(-1)]).toEqual([[mason], '']);
  });

  it('shares its text with the control of the page', async () => {
    const control = new KnControl<unknown>(null, null, null, 'Ma');
    await open(SearchResult, { control, options: trades });
    await expect.element(field()).toHaveValue('Ma');
    await field().click();
    // Entering marks nothing here, unlike in Autocomplete: the letter is added to 'Ma'.
    await press('s');
    // The control holds the text itself, not a picked record, and follows each key without waiting
    // for a pause.
    expect(control.value).toBe('Mas');
    await press('{Enter}');
    expect(control.value).toBe('');
  });

  it('says that nothing was chosen for its text, but not after a pick', async () => {
    await open(SearchResult, { options: trades, clearOnSelect: false });
    const note = page.getByRole('status');
    await field().click();
    await press('Mas{Tab}');
    await expect.element(note).toHaveTextContent(CommonTK.SearchNothingChosenMessage);
    await expect.element(field()).toHaveValue('Mas');
    await field().click();
    // The text was kept, so 'on' completes it to 'Mason', and Enter picks that. The text stays in
    // the field, but now it counts as chosen.
    await press('on{Enter}{Tab}');
    await new Promise((resolve) => setTimeout(resolve, 200));
    await expect.element(note).not.toBeInTheDocument();
  });

  it('is left with a pick where the page wants that', async () => {
    const { reported } = await open(SearchResult, { options: trades, blurOnSelect: true });
    await field().click();
    await press('{ArrowDown}{Enter}');
    // The pick itself takes the focus away; no Tab was pressed.
    await expect.element(field()).not.toHaveFocus();
    expect(reported).toEqual([joiner]);
    expect(rows()).toEqual([]);
  });
});

describe('kn-chips', () => {
  it.each([
    ['records', {}, trades],
    ['values', { valueProperty: 'id' }, [1, 2]],
  ])('gathers %s, offers each once, and again when it was removed', async (_, inputs, both) => {
    const { reported } = await open(Chips, { options: trades, ...inputs });
    await field().click();
    await press('{Enter}');
    // The list stays open after a pick, without the option that has become a chip.
    await expect.poll(rows).toEqual(['Joiner']);
    // A second Enter is often the same one.
    await press('{Enter}');
    // The repeated Enter picked nothing; after an arrow key Enter works again.
    expect(chips()).toEqual(['Mason']);
    await press('{ArrowDown}{Enter}');
    await expect.poll(chips).toEqual(['Mason', 'Joiner']);
    await button(`${SharedTermsTK.ActionRemove} Mason`).click();
    await field().click();
    await expect.poll(rows).toEqual(['Mason']);
    // Each report is the whole list: for the values [1], then [1, 2], then [2] once Mason is
    // removed.
    expect(reported).toEqual([both.slice(0, 1), both, both.slice(1)]);
  });

  it('offers each of two records with the same name', async () => {
    const masons = [1, 2].map((_id) => ({ _id, name: 'Mason' }));
    // The stored record is a copy, so only its _id can tell that it is the first of the two;
    // comparing names would hide the second as well.
    const { input } = await open(Chips, { options: masons, value: [{ ...masons[0] }] });
    await field().click();
    await press('{Enter}');
    await expect.poll(() => input.value).toEqual(masons);
    expect(rows()).toEqual([SharedTermsTK.SearchLabelNoResults]);
  });

  it('knows a number that was stored as text', async () => {
    // The text '1' has to match the id 1, both for the name of the chip and for leaving Mason out
    // of the list.
    await open(Chips, { options: trades, valueProperty: 'id', value: ['1'] });
    expect(chips()).toEqual(['Mason']);
    await field().click();
    await expect.poll(rows).toEqual(['Joiner']);
  });

  it('searches anew after a pick, instead of offering the rest of the last search', async () => {
    const { searches, listen, bind } = await open(Chips);
    listen();
    await field().click();
    await press('mason');
    await expect.poll(() => searches.at(-1)).toBe('mason');
    bind({ options: [mason] });
    await expect.poll(rows).toEqual(['Mason']);
    await press('{Enter}');
    // After a pick the new search carries undefined, neither the old text nor an empty one.
    await expect.poll(() => searches.at(-1)).toBeUndefined();
    expect(rows()).toEqual([]);
    bind({ options: trades });
    // The new answer holds both trades, but Mason is a chip already and is left out.
    await expect.poll(rows).toEqual(['Joiner']);
  });

  it('searches anew once its text is cleared', async () => {
    const { searches, listen, bind } = await open(Chips);
    listen();
    await field().click();
    await press('xyz');
    await expect.poll(() => searches.at(-1)).toBe('xyz');
    bind({ options: [] });
    await expect.poll(rows).toEqual([SharedTermsTK.SearchLabelNoResults]);
    // Clearing starts over as a pick does: it asks with undefined, and the note of no results goes
    // until the answer comes.
    await button(SharedTermsTK.SearchActionClear).click();
    await expect.poll(() => searches.at(-1)).toBeUndefined();
    expect(rows()).toEqual([]);
  });

  it('names a stored value once its option is known, and from then on', async () => {
    const { bind } = await open(Chips, { valueProperty: 'id', value: [1] });
    // With no option to look the name up in, the chip shows the bare value.
    expect(chips()).toEqual(['1']);
    bind({ options: trades });
    await expect.poll(chips).toEqual(['Mason']);
    bind({ options: [joiner] });
    await TestBed.tick();
    // The options no longer hold Mason, so the chip must have kept the name that it found before.
    expect(chips()).toEqual(['Mason']);
  });

  it('removes chips from the end with Backspace, but none that must stay', async () => {
    const value = ['Thatcher', 'Mason', 'Joiner'];
    const { input } = await open(Chips, { value, canDelete: (item: string) => item !== 'Thatcher' });
    await field().click();
    // Backspace first deletes the letter; while there is text it leaves the chips alone.
    await press('x{Backspace}');
    expect(input.value).toEqual(value);
    const lastButton = () => page.getByTitle(SharedTermsTK.ActionRemove).last();
    // In the empty field it only moves to the button of the last chip. The next one removes that
    // chip, which protects against one key too many.
    await press('{Backspace}');
    await expect.element(lastButton()).toHaveFocus();
    await press('{Backspace}');
    await expect.poll(chips).toEqual(['Thatcher', 'Mason']);
    await expect.element(lastButton()).toHaveFocus();
    // Removes Mason. Thatcher may not be deleted, so the focus goes back to the field instead of
    // to another chip.
    await press('{Backspace}');
    await expect.element(field()).toHaveFocus();
    await press('{Backspace}');
    expect(input.value).toEqual(['Thatcher']);
  });

  it('takes a text that no option has', async () => {
    const { input } = await open(Chips, { options: trades, allowCustom: true });
    await field().click();
    // The second 'Thatcher' is a duplicate: the field is emptied all the same, but no chip is
    // added.
    for (const text of ['Thatcher', 'Thatcher', 'Slater']) {
      // As fast as a scanner.
      typeAtOnce(text);
      const enter = { key: 'Enter', bubbles: true, cancelable: true };
      field().element().dispatchEvent(new KeyboardEvent('keydown', enter));
      // Each text has to be taken and cleared before the next is typed over it.
      await expect.element(field()).toHaveValue('');
    }
    expect(input.value).toEqual(['Thatcher', 'Slater']);
  });

  it('takes a free text also when the field is left, before the pressed button acts', async () => {
    const { input } = await open(Chips, { options: trades, allowCustom: true, value: ['Slater'] });
    const seen: unknown[] = [];
    // The value is read during the click, which comes before the 100 ms of the late blur are over.
    // The text must therefore be taken at the blur itself.
    elsewhere()
      .element()
      .addEventListener('click', () => seen.push(input.value));
    for (const text of ['Thatcher', 'Joiner', 'Slater', ' ']) {
      await field().click();
      await press(`${text}{Escape}`);
      await elsewhere().click();
    }
    // 'Joiner' is the name of an option, so its record is taken instead of the text. 'Slater' is
    // there already and the blank counts as no text, so both leave the list as it was.
    const all = ['Slater', 'Thatcher', joiner];
    expect(seen).toEqual([['Slater', 'Thatcher'], all, all, all]);
  });
});
