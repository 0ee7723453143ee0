/*
 * Renders forms of two hundred questions and more in a real browser and checks that drawing them
 * in portions stays unnoticed. What counts is read from the page itself: which text fields stand
 * there and in which order, and how far from the top one of them is. A test that needs the
 * half-drawn state registers its step through the mutation observer before it calls showForm,
 * since the form is complete once that call has resolved.
 */
import { Field, FieldType } from '@sdk';
import { showForm } from '../testing/show-form';

const text = (identifier: string, more: Partial<Field> = {}): Field => ({
  type: FieldType.Text,
  identifier,
  label: identifier,
  ...more,
});

/** Ten groups of twenty questions: many times the screen. */
const groups: Field[] = Array.from({ length: 10 }, (_, group) => ({
  type: FieldType.Group,
  label: `Group ${group}`,
  fields: Array.from({ length: 20 }, (_, index) => text(`q${group * 20 + index}`)),
}));
const names = Array.from({ length: 200 }, (_, index) => `q${index}`);

const drawn = () =>
  [...document.querySelectorAll<HTMLElement>('.kn-field--text')].map(({ dataset }) => dataset['identifier']);

/** Runs as soon as the first screen is there. */
function atFirst(act: () => void): void {
  // Disconnecting before the act matters: a click or any other change to the page made by it would
  // otherwise bring the observer back here.
  const observer = new MutationObserver(() => {
    if (!document.querySelector('kn-workflow button')) return;
    observer.disconnect();
    act();
  });
  observer.observe(document.body, { childList: true, subtree: true });
}

describe('A long form', () => {
  it('draws the fields near the screen first, and the others in their order', async () => {
    let first: unknown[] = [];
    atFirst(() => (first = drawn()));
    await showForm(groups);
    expect(drawn()).toEqual(names);
    expect(first.length).toBeGreaterThan(10);
    expect(first.length).toBeLessThan(100);
    expect(first).toEqual(names.slice(0, first.length));
  });

  it('is checked as a whole, however soon an action is pressed', async () => {
    // The city is required and left blank, and its field comes after all 200 questions. A click on
    // the first screen must therefore wait for, or look beyond, what is drawn: no submission may
    // result.
    const parts = { visibleFields: ['city'], requiredFields: ['city'] };
    atFirst(() => document.querySelector<HTMLElement>('kn-workflow .actions button')!.click());
    const { page: host } = await showForm([
      ...groups,
      { type: FieldType.Address, identifier: 'at', ...parts },
    ]);
    expect(drawn()).toHaveLength(200);
    expect(host.submissions).toEqual([]);
  });

  it.each([
    ['at once', 0],
    ['bit by bit on a slow device', 500],
  ])('drawn anew %s shows what the user was reading', async (_, delay) => {
    let time = performance.now();
    // Each reading of the clock moves it on by the delay. With 0 it stands still, so drawing seems
    // to take no time; with 500 two readings are half a second apart.
    vi.spyOn(performance, 'now').mockImplementation(() => (time += delay));
    onTestFinished(() => void vi.restoreAllMocks());
    const { page: host, fixture } = await showForm(groups);
    const area: Element = fixture.nativeElement.querySelector('.kn-scrolls');
    const place = () => {
      const field = area.querySelector('[data-identifier=q150]')!;
      return Math.round(field.getBoundingClientRect().top);
    };
    area.querySelector('[data-identifier=q150]')!.scrollIntoView();
    // Now the browser knows the heights around it.
    await new Promise((resolve) => setTimeout(resolve, 100));
    const before = place();
    host.record.set({ ...host.record() });
    fixture.detectChanges();
    // Still clock: all 200 are back after one detectChanges. Slow clock: some are missing here and
    // follow until the fixture is stable.
    expect(drawn().length === 200).toBe(!delay);
    await fixture.whenStable();
    await expect.poll(place).toBe(before);
    expect(drawn()).toEqual(names);
  });

  it('goes on in the stage that an action has led to', async () => {
    const stage = (index: number): Field => ({
      type: FieldType.Section,
      label: `Stage ${index}`,
      transitions: [{ source: `${index}`, target: `${index + 1}`, action: 'Next', actionLabel: 'Next' }],
      fields: groups.slice(0, 3).map((group) => ({
        ...group,
        fields: group.fields!.map((field) => ({ ...field, identifier: `${field.identifier}-${index}` })),
      })),
    });
    const { fixture } = await showForm(
      { identifier: 'visit', settings: { scrollToActiveSection: true }, fields: [1, 2, 3, 4].map(stage) },
      { record: { _state: '4', _history: [{ state: '3', action: 'Next' }] } },
    );
    // State 4 is the source of the last stage, which has three stages of 60 questions above it.
    const section: Element = fixture.nativeElement.querySelector('kn-section[data-active=true]');
    await expect.poll(() => Math.round(section.getBoundingClientRect().top)).toBe(8);
  });
});
