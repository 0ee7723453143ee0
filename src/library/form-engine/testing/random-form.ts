/*
 * Generates a form from a seeded stream of numbers, so that a seed which fails a test gives the
 * same form again. `fill` creates a run of fields through `create`, which calls it back for groups
 * and lists, and passes along the names that rules may read so far. Since the stream is shared,
 * adding, dropping or reordering a draw changes the forms of existing seeds.
 */
import { Field, FieldTemplate, FieldType } from '@sdk';

const { ActionGroup, Group, Lookup, Number, Repeat, Step, Stepper } = FieldType;

/** Gives the same whole numbers below a limit in each run. */
export type Chance = (limit: number) => number;

export function chanceOf(seed: number): Chance {
  let state = seed * 2654435761 + 1;
  return (limit) => {
    // `Math.imul` and `| 0` keep the state within 32 bits, where plain multiplication would lose
    // the low digits.
    state = (Math.imul(state ^ (state >>> 15), 2246822519) + 3266489917) | 0;
    // `>>> 0` makes the number unsigned, so that the remainder is never negative. A limit of 0
    // would give NaN.
    return ((state ^ (state >>> 13)) >>> 0) % limit;
  };
}

/**
 * A form of numbers, and of records that they name, whose rules read others, in groups, in lists and in steps. Each rule
 * reads only what has a smaller number in its name, wherever that stands. The action "Ask" asks for `n0`.
 */
export function randomForm(chance: Chance): Field[] {
  // Shared by all depths, so that identifiers are unique and rise in the order of creation.
  let count = 0;
  const pick = <T>(choices: readonly T[]): T => choices[chance(choices.length)];

  function fill(size: number, readable: readonly string[], depth: number): Field[] {
    const names = [...readable];
    const fields: Field[] = [];
    for (let index = 0; index < size; index++) {
      const field = create(names, depth);
      // A random place among its siblings: a rule may thus read a field that stands below its own.
      fields.splice(chance(fields.length + 1), 0, field);
      // Added only after the field exists, so that it can't read itself.
      names.push(...namesIn(field));
    }
    return fields;
  }

  function create(names: readonly string[], depth: number): Field {
    const identifier = `n${++count}`;
    const source = () => pick(names.length ? names : ['$root.n0']);
    const condition = () => pick([`${source()} > 1`, `!${source()}`, `${source()} != 2`]);
    // The list is built in full before one is picked, so the formulas not chosen use up draws as
    // well.
    const formula = () => pick([source(), `(${source()} || 0) + (${source()} || 0)`, `${source()} && 5`]);
    const showIf = chance(3) ? undefined : condition();
    // Of nine outcomes two give a group, one a list and six a plain field. From depth 2 on it is a
    // plain field, which ends the recursion.
    const kind = depth < 2 ? chance(9) : 8;
    if (kind < 2)
      return { type: Group, identifier: `${identifier}group`, showIf, fields: fill(3, names, depth + 1) };
    if (kind === 2) {
      const template = pick([FieldTemplate.Form, FieldTemplate.VerticalTableMobile]);
      // Items have a scope of their own, in which plain names mean the item's answers. For a rule
      // inside the list, `n3` of the form becomes `$root.n3`.
      const outside = names.map((name) => (name.startsWith('$') ? name : `$root.${name}`));
      const fields = fill(4, outside, depth + 1);
      return { type: Repeat, identifier: `${identifier}list`, template, showIf, fields };
    }
    // The two empty rules make a field without a formula twice as likely as each other kind. A
    // `Lookup` here overrides the type `Number` below, because the rule is spread after it.
    const rule = pick<Partial<Field>>([
      {},
      {},
      { autofill: formula() },
      { bindTo: formula() },
      { type: Lookup, dataSourceConfig: 'users, name', autofill: formula() },
    ]);
    const variations = chance(4) ? undefined : [{ condition: condition(), label: 'Another' }];
    return { type: Number, identifier, showIf, ...rule, variations };
  }

  const fields = fill(6, ['n0'], 0);
  const steps = ['first', 'second'].map((name): Field => {
    // Both steps read from the fields before the stepper, and neither reads the other's answers.
    const names = ['n0', ...fields.flatMap(namesIn)];
    return { type: Step, identifier: `n${++count}${name}step`, fields: fill(3, names, 1) };
  });
  return [
    ...fields,
    { type: Stepper, fields: steps },
    { type: ActionGroup, showOn: 'Ask', fields: [{ type: Number, identifier: 'n0' }] },
  ];
}

/** What formulas can read. */
function namesIn({ type, identifier, fields = [] }: Field): string[] {
  // A list or a looked-up record is no number to calculate with. A group has no answer itself, so
  // the names of its fields stand in for it.
  if (type === Repeat || type === Lookup) return [];
  return type === Group ? fields.flatMap(namesIn) : [identifier!];
}
