import { TestBed } from '@angular/core/testing';
import { Field, FieldType, isDictionary } from '@sdk';
import { ExpressionParser } from '@library/expressions/expression-parser';
import { PlainReading } from './testing/plain-reading';
import { Chance, chanceOf, randomForm } from './testing/random-form';
import { Scenario } from './testing/scenario';

/** Lets somebody fill in a form, and its plain reading alike. */
class Pair {
  private count = 0;
  readonly story: string[] = [];

  private constructor(
    readonly form: Scenario,
    readonly plain: PlainReading,
    private readonly chance: Chance,
  ) {}

  static async open(fields: Field[], chance: Chance): Promise<Pair> {
    const transitions = ['Save', 'Ask'].map((action) => ({ source: 'Start', target: 'Start', action }));
    const form = await Scenario.open([{ type: FieldType.Section, transitions, fields }]);
    const plain = new PlainReading(fields, TestBed.inject(ExpressionParser));
    plain.settle();
    return new Pair(form, plain, chance);
  }

  async act(): Promise<void> {
    const kind = this.chance(12);
    if (kind > 1) await this.answer(this.plain);
    else await this.save(kind ? [undefined, 1, 2, 3][this.chance(4)] : 'nothing');
    this.plain.settle();
  }

  private async save(asked: unknown): Promise<void> {
    const { form, plain, story } = this;
    story.push(`save, asked for ${asked}`);
    if (asked === 'nothing') await form.save('Save');
    else {
      await form.save('Ask', { n0: asked });
      plain.ask(asked);
      plain.settle();
    }
    plain.startAnew();
  }

  /** Any question that shows, in the form or in an item. */
  private async answer(place: PlainReading, path = ''): Promise<void> {
    const { chance, form, story } = this;
    const names = [...place.shown].filter((name) => !name.endsWith('group'));
    if (!names.length) return;
    const name = names[chance(names.length)];
    if (name.endsWith('list')) return this.changeList(place, name, path + name);
    const value = [null, 0, 1, 2, 3][chance(5)];
    story.push(`${path}${name} = ${value}`);
    place.answer(name, value);
    return form.answer(path + name, value);
  }

  private async changeList(place: PlainReading, name: string, path: string): Promise<void> {
    const { chance, form, story } = this;
    const items = [...place.itemsOf(name)];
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
  if (!isDictionary(value)) return value;
  const answers = Object.entries(value).filter(
    ([name, member]) => /^n\d/.test(name) && member != null && !(Array.isArray(member) && !member.length),
  );
  return Object.fromEntries(answers.map(([name, member]) => [name, answersIn(member)]));
}

const seeds = Array.from({ length: 50 }, (_, index) => index + 1);

it.each(seeds)(
  'Random form %i holds what a plain reading of its rules gives after each answer',
  async (seed) => {
    vi.spyOn(console, 'warn').mockReturnValue();
    // No platform holds the revisions of what was asked.
    vi.spyOn(console, 'error').mockReturnValue();
    const chance = chanceOf(seed);
    const pair = await Pair.open(randomForm(chance), chance);
    const { form, plain, story } = pair;
    for (let step = 0; step < 20; step++) {
      await pair.act();
      expect(answersIn(form.record), story.join('; ')).toEqual(answersIn(plain.record));
    }
  },
);
