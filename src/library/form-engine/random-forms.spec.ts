/*
 * Checks the form engine against a second, plainer reading of the same rules. A seeded chance
 * makes up a form, then Pair takes random steps and applies each to both the Scenario and the
 * PlainReading: answers, list changes, saves, reopening, or a data source that fails. After each
 * step both records, reduced by answersIn, must be equal. An action done to one side alone would
 * make them drift apart.
 */
import { TestBed } from '@angular/core/testing';
import { ErrorType, Field, FieldType, KnError, isDataSeed, isDictionary } from '@sdk';
import { ExpressionParser } from '@library/expressions/expression-parser';
import { PlainReading, seeds } from './testing/plain-reading';
import { Chance, chanceOf, randomForm } from './testing/random-form';
import { Scenario } from './testing/scenario';

/** Lets somebody fill in a form, and its plain reading alike. */
class Pair {
  /**
   * Goes on counting after a removal, so an _id is not given twice within a pair. Both sides get
   * the same one.
   */
  private count = 0;
  readonly story: string[] = [];

  private constructor(
    readonly form: Scenario,
    readonly plain: PlainReading,
    private readonly chance: Chance,
  ) {}

  static async open(fields: Field[], chance: Chance): Promise<Pair> {
    // Both actions lead back to 'Start', so the form can be saved again and again.
    const transitions = ['Save', 'Ask'].map((action) => ({ source: 'Start', target: 'Start', action }));
    const plain = new PlainReading(fields, TestBed.inject(ExpressionParser));
    const get = async (id: string) => {
      // One switch for both sides: the loader of the form reads the same isDown that the plain
      // reading goes by.
      if (plain.isDown) throw new KnError('Busy', ErrorType.Server);
      return seeds[id] ?? null;
    };
    const options = { dataLoader: { get }, areStepsAhead: true };
    const form = await Scenario.open([{ type: FieldType.Section, transitions, fields }], options);
    plain.settle();
    return new Pair(form, plain, chance);
  }

  async act(): Promise<void> {
    // Of the numbers 0 to 14, the eleven from 4 up give an answer, 3 reopens, 2 turns the source,
    // 1 saves through 'Ask' and 0 through 'Save'. A 3 while the plain reading is overruled falls
    // through to the last branch and saves through 'Ask' too.
    const kind = this.chance(15);
    if (kind > 3) await this.answer(this.plain);
    else if (kind === 3 && !this.plain.isOverruled) await this.reopen();
    else if (kind === 2) await this.turnSource();
    else await this.save(kind ? [undefined, 1, 2, 3][this.chance(4)] : 'nothing');
    this.plain.settle();
  }

  /** Off, or on again. */
  private async turnSource(): Promise<void> {
    const { form, plain, story } = this;
    plain.isDown = !plain.isDown;
    story.push(plain.isDown ? 'source off' : 'source on');
    if (!plain.isDown) await form.judge();
  }

  private async reopen(): Promise<void> {
    this.story.push('another day');
    this.plain.reopen();
    await this.form.reopen();
  }

  private async save(asked: unknown): Promise<void> {
    const { form, plain, story } = this;
    story.push(`save, asked for ${asked}`);
    if (asked === 'nothing') await form.save('Save');
    else {
      // Sent even when asked is undefined, which leaves the question of the action unanswered. The
      // plain reading settles with that answer before it starts anew.
      await form.save('Ask', { n0: asked });
      plain.ask(asked);
      plain.settle();
    }
    plain.startAnew();
  }

  /** Any question that shows, in the form or in an item, or a step that is still ahead. */
  private async answer(place: PlainReading, path = ''): Promise<void> {
    const { chance, form, story } = this;
    const names = [...place.shown].filter((name) => !name.endsWith('group'));
    if (!names.length) return;
    const name = names[chance(names.length)];
    if (name.endsWith('list')) return this.changeList(place, name, path + name);
    if (name.endsWith('step')) {
      story.push(`begin ${name}`);
      place.begin(name);
      return form.begin(name);
    }
    const number = chance(5);
    const isRecord = form.field(path + name).original.type === FieldType.Lookup;
    // The number 0 gives null, which empties a question, and 1 gives the answer 0, which must not
    // be taken for empty.
    const value = isRecord ? (seeds[number] ?? null) : [null, 0, 1, 2, 3][number];
    story.push(`${path}${name} = ${JSON.stringify(value)}`);
    place.answer(name, value);
    return form.answer(path + name, value);
  }

  private async changeList(place: PlainReading, name: string, path: string): Promise<void> {
    const { chance, form, story } = this;
    const items = [...place.itemsOf(name)];
    // One more than there are items: with two, 0 and 1 pick an item and 2 adds one. An empty list
    // can only grow.
    const index = chance(items.length + 1);
    if (index === items.length) {
      const _id = `${++this.count}`;
      story.push(`add to ${path}`);
      place.add(name, _id);
      return form.add(path, { _id });
    }
    const [id, item] = items[index];
    if (chance(5)) return this.answer(item, `${path}[${index}].`);
    story.push(`remove ${path}[${index}]`);
    place.remove(name, id);
    return form.remove(path, index);
  }
}

/** Of a record only what somebody would miss. */
function answersIn(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(answersIn);
  // Seeds are compared whole, before the filter could strip their keys. Of other records, { _id:
  // '1', n1: null, n2: 0, n3list: [] } comes down to { n2: 0 }.
  if (isDataSeed(value) || !isDictionary(value)) return value;
  const answers = Object.entries(value).filter(
    ([name, member]) =>
      /^n\d+(list)?$/.test(name) && member != null && !(Array.isArray(member) && !member.length),
  );
  return Object.fromEntries(answers.map(([name, member]) => [name, answersIn(member)]));
}

const runs = Array.from({ length: 50 }, (_, index) => index + 1);

it.each(runs)(
  'Random form %i holds what a plain reading of its rules gives after each answer',
  async (seed) => {
    vi.spyOn(console, 'warn').mockReturnValue();
    // No platform holds the revisions of what was asked.
    vi.spyOn(console, 'error').mockReturnValue();
    // One sequence feeds both the form and the steps, so a failing seed can be run again, and an
    // extra draw anywhere changes all that follows.
    const chance = chanceOf(seed);
    const pair = await Pair.open(randomForm(chance), chance);
    const { form, plain, story } = pair;
    for (let step = 0; step < 20; step++) {
      await pair.act();
      expect(answersIn(form.record), story.join('; ')).toEqual(answersIn(plain.record));
    }
  },
);
