import { DataSeed, Field, FieldType, isDataSeed } from '@sdk';
import { ExpressionParser } from '@library/expressions/expression-parser';
import { Scope } from '../scope/scope';

const { ActionGroup, Group, Lookup, Repeat, Step, Stepper } = FieldType;

/** What the data source of the form holds. */
export const seeds: Record<string, DataSeed> = Object.fromEntries(
  ['1', '2', '3', '4'].map((id) => [id, { _id: id, _display: id }]),
);

/** What is known of one answer. */
interface Note {
  /** By question, as the user gave them, and what the field was bound to then. */
  given: Map<string | undefined, { value: unknown; bound?: unknown }>;
  /** What nobody knows the giver of answers any question. */
  stored?: { value: unknown };
  /** As the rule gave it last. */
  automatic?: { value: unknown; source?: unknown; follows: boolean };
}

/** Works out anew, from all that was answered, what the record of a form made by `randomForm` should hold. */
export class PlainReading {
  readonly shown = new Set<string>();
  private readonly notes = new Map<string, Note>();
  private readonly items = new Map<string, Map<string, PlainReading>>();
  private readonly begun = new Set<string>();
  private isOpening = true;
  /** Whether the data source can't be asked. */
  isDown = false;
  record: Scope = {};

  constructor(
    private readonly fields: readonly Field[],
    private readonly parser: ExpressionParser,
    private readonly root?: PlainReading,
    private readonly isConditional = false,
  ) {}

  answer(name: string, value: unknown): void {
    if (value === (this.record[name] ?? null)) return;
    const [field] = this.find(name)!;
    const bound = this.resolve(field.bindTo);
    const note = this.noteOf(name);
    note.given.set(this.questionOf(field), { value, bound });
    note.automatic = note.stored = undefined;
    this.settle();
  }

  /** What an action asks for is asked anew each time. */
  ask(value: unknown): void {
    this.noteOf('n0').given.set(undefined, { value });
  }

  /** The user comes to a step. */
  begin(step: string): void {
    this.begun.add(step);
  }

  add(list: string, id: string): void {
    const [{ fields = [], showIf }, parents] = this.find(list)!;
    const isConditional = this.isConditional || [...parents].some((parent) => parent.showIf) || !!showIf;
    this.itemsOf(list).set(id, new PlainReading(fields, this.parser, this.root ?? this, isConditional));
  }

  remove(list: string, id: string): void {
    this.itemsOf(list).delete(id);
  }

  itemsOf(list: string): Map<string, PlainReading> {
    const items = this.items.get(list) ?? new Map<string, PlainReading>();
    this.items.set(list, items);
    return items;
  }

  /** A form that goes on after it was stored has all rules follow what they read, but for what no longer fits that. */
  startAnew(): void {
    for (const [name, note] of this.notes) {
      const { automatic } = note;
      if (!automatic || automatic.follows) continue;
      const [field] = this.find(name)!;
      automatic.follows = true;
      if (automatic.value != null && automatic.source !== this.resolve(field.autofill))
        note.stored = automatic;
    }
    for (const [name, items] of this.items) if (this.record[name]) items.forEach((item) => item.startAnew());
  }

  /**
   * Whether the next opening would fill in what the user has corrected or emptied: what hides by that stays in the
   * record, where nobody sees or counts it.
   */
  get isOverruled(): boolean {
    const fields = [...this.walk(this.fields)].map(([field]) => field);
    const items = [...this.items.values()].flatMap((items) => [...items.values()]);
    const isRefilled = ({ identifier, bindTo, autofill }: Field) => {
      if (!Object.hasOwn(this.record, identifier!)) return false;
      const [value = null, source] = [this.record[identifier!], this.resolve(bindTo ?? autofill)];
      return bindTo ? value !== source : value === null && source !== null;
    };
    return fields.some(isRefilled) || items.some((item) => item.isOverruled);
  }

  /** Another day nobody knows any more who gave what the record holds: what fits a rule goes with it. */
  reopen(): void {
    const notes = [...this.notes.keys()].filter((name) => name !== 'n0');
    const reread = notes.map((name): [string, Note] => {
      const note: Note = { given: new Map() };
      const value = this.record[name];
      const [{ autofill, bindTo }] = this.find(name)!;
      const source = this.resolve(autofill);
      if (value == null || bindTo) return [name, note];
      if (autofill && `${isDataSeed(value) ? value._id : value}` === `${source}`)
        note.automatic = { value, source, follows: true };
      else note.stored = { value };
      return [name, note];
    });
    for (const [name, note] of reread) this.notes.set(name, note);
    for (const [name, items] of this.items) {
      if (this.record[name]) items.forEach((item) => item.reopen());
      else items.clear();
    }
  }

  settle(): void {
    this.record = { n0: this.notes.get('n0')?.given.get(undefined)?.value };
    this.shown.clear();
    const [...fields] = this.walk(this.fields);
    fields.sort(([a], [b]) => parseInt(a.identifier!.slice(1)) - parseInt(b.identifier!.slice(1)));
    for (const [field, parents] of fields) {
      const name = field.identifier!;
      // Only what is bound to others is kept right in a step that nobody has come to.
      const isAhead = parents.some(({ type, identifier }) => type === Step && !this.begun.has(identifier!));
      if (isAhead && !field.bindTo) continue;
      const conditions = [...parents, field].map(({ showIf }) => showIf).filter(Boolean);
      if (!conditions.every((condition) => this.resolve(condition))) {
        this.hide(name);
        continue;
      }
      if (!isAhead && !this.begun.has(name)) this.shown.add(name);
      if (field.type === Group || field.type === Step) continue;
      this.record[name] =
        field.type === Repeat
          ? this.readItems(name)
          : this.read(field, this.isConditional || !!conditions.length);
    }
    this.isOpening = false;
  }

  /** What comes back goes with what it is made of by then. */
  private hide(name: string): void {
    const { automatic } = this.noteOf(name);
    if (automatic) automatic.follows = true;
  }

  private readItems(name: string): Scope[] {
    return [...this.itemsOf(name).values()].map((item) => {
      item.settle();
      return item.record;
    });
  }

  private read(field: Field, isConditional: boolean): unknown {
    const note = this.noteOf(field.identifier!);
    const question = this.questionOf(field);
    const given = note.given.get(question);
    const bound = this.resolve(field.bindTo);
    if (given && (given.bound ?? null) === bound) return given.value;
    note.given.delete(question);
    if (field.bindTo) return bound;
    if (note.stored || !field.autofill) return note.stored?.value;
    const { automatic } = note;
    const source = this.resolve(field.autofill);
    if (automatic && (!automatic.follows || automatic.source === source)) return automatic.value;
    const value = field.type === Lookup ? this.lookUp(source) : source;
    const follows = !!automatic || !this.isOpening || (value == null && (isConditional || !!question));
    // What could not be asked is still to come.
    note.automatic = value === undefined ? { value, follows: true } : { value, source, follows };
    return value;
  }

  private lookUp(id: unknown): DataSeed | null | undefined {
    return id && (this.root ?? this).isDown ? undefined : (seeds[`${id}`] ?? null);
  }

  private questionOf({ variations = [] }: Field): string | undefined {
    return variations.find(({ condition }) => this.resolve(condition))?.label;
  }

  private resolve(text: string | undefined): unknown {
    const root = (this.root ?? this).record;
    const context = { root, item: this.record, self: null, now: '' };
    return this.parser.resolve(text, context, this.record) ?? null;
  }

  private noteOf(name: string): Note {
    const note = this.notes.get(name) ?? { given: new Map() };
    this.notes.set(name, note);
    return note;
  }

  private find(name: string): [Field, readonly Field[]] | undefined {
    return [...this.walk(this.fields)].find(([{ identifier }]) => identifier === name);
  }

  private *walk(
    fields: readonly Field[],
    parents: readonly Field[] = [],
  ): Generator<[Field, readonly Field[]]> {
    for (const field of fields) {
      if (field.type === ActionGroup) continue;
      if (field.type !== Stepper) yield [field, parents];
      if ([Group, Step, Stepper].includes(field.type))
        yield* this.walk(field.fields ?? [], [...parents, field]);
    }
  }
}
