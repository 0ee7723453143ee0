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
    const parts = { visibleFields: ['city'], requiredFields: ['city'] };
    atFirst(() => document.querySelector<HTMLElement>('kn-workflow .actions button')!.click());
    const { page: host } = await showForm([
      ...groups,
      { type: FieldType.Address, identifier: 'at', ...parts },
    ]);
    expect(drawn()).toHaveLength(200);
    expect(host.submissions).toEqual([]);
  });
});
