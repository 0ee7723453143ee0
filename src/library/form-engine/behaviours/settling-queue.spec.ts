/*
 * Checks how number fields that read each other settle: along a chain of 53, between two that
 * agree, and around a circle that never does. Each test opens a section, answers a field and reads
 * the values that follow.
 */
import { Field, FieldType } from '@sdk';
import { Scenario } from '../testing/scenario';

const number = (identifier: string, bindTo?: string): Field => ({
  type: FieldType.Number,
  identifier,
  bindTo,
});

/** Each week begins with what the last one left. */
const balance = Array.from({ length: 52 }, (_, week) =>
  number(`w${week + 1}`, week ? `w${week} + 1` : 'opening'),
);

describe('Values that follow from each other', () => {
  it.each([
    ['from the first to the last', balance],
    ['from the last to the first', balance.toReversed()],
  ])('are all there with the action that follows a change at once, %s', async (_, weeks) => {
    const form = await Scenario.openSection([number('opening'), ...weeks]);
    await form.answer('opening', 1);
    // Not awaited, so the action below has to see the whole chain settled: w1 takes 5, and each
    // week adds 1, up to 5 + 51 = 56.
    form.enter('opening', 5);
    expect(await form.take('Close')).toMatchObject({ w1: 5, w30: 34, w52: 56 });
  });

  it('come to rest when two fields follow each other', async () => {
    const form = await Scenario.openSection([number('net', 'gross / 1.25'), number('gross', 'net * 1.25')]);
    await form.answer('net', 100);
    // 100 * 1.25 gives 125, and 125 / 1.25 gives 100 again, so nothing is left to change.
    expect(form.record['gross']).toBe(125);
    await form.answer('gross', 250);
    expect(form.record['net']).toBe(200);
  });

  it('keep the first of a circle that has no end, and tell the author once', async () => {
    const warn = vi.spyOn(console, 'warn').mockReturnValue();
    const form = await Scenario.openSection([
      number('start'),
      number('a', 'start + b'),
      number('b', 'a + 1'),
      number('double', 'a * 2'),
    ]);
    form.record['b'] = 0;
    await form.answer('start', 1);
    // The first round gives a = 1 + 0 and b = 1 + 1; later rounds only grow, so these values
    // return, and double follows the a that was kept.
    expect(form.record).toMatchObject({ a: 1, b: 2, double: 2 });
    await form.answer('start', 2);
    expect(warn.mock.calls.map(([text]) => text)).toEqual([expect.stringContaining("'a', 'b'")]);
    warn.mockRestore();
  });
});
