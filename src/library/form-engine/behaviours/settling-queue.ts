import { Service } from '@angular/core';

/** A field whose rules depend on others. */
export interface RuledField {
  readonly name: string;
  readonly value: unknown;
  /** Comes after the turns of all that its rules read. */
  readonly turn: number;
  /** Does what the rules ask for now. Answers whether the field hides or shows by it. */
  settle(): boolean;
  /** Ends with this value, and shown, since the rules would go on without end. */
  rest(value: unknown): void;
}

/** What opens as a whole: a form, an item of a list, the answers to an action. */
export interface OpenedScope {
  readonly parent?: OpenedScope;
}

/** The turn of a field, and what led to it. */
interface Step {
  field?: RuledField;
  cause?: Step;
  /** How often the field had its turn on the way here. */
  round: number;
  /** The scope whose opening it belongs to. */
  opened?: OpenedScope;
}

/** How a field went while a change settled. */
interface Course {
  start: unknown;
  /** Since something outside its circle moved it. */
  first: unknown;
  /** How often it has hidden or shown since then. */
  changes: number;
}

/** After so many rounds a circle will never come to rest: numbers approach each other, questions come and go. */
const circleLimit = 100;
const changeLimit = 4;
/** Turns for one change of the form, for each field and for all: no definition may stop the page. */
const turnLimits = [300, 100_000];

/**
 * Lets a form's rules act until nothing changes any more: soon after a change, before the page is drawn, or at once
 * when somebody is about to check or to store the record.
 */
@Service({ autoProvided: false })
export class SettlingQueue {
  /** By turn. */
  private readonly steps: Map<RuledField, Step>[] = [];
  private readonly courses = new Map<RuledField, Course>();
  private readonly circling = new Set<RuledField>();
  private readonly resting = new Set<RuledField>();
  private readonly warnings = new Set<string>();
  private current?: Step;
  private isAwaited = false;
  private isSettling = false;

  /** Whether what happens to the fields of a scope belongs to its opening, and not to an answer. */
  isOpening(scope: OpenedScope): boolean {
    const opened = this.current?.opened;
    for (let each: OpenedScope | undefined = opened && scope; each; each = each.parent)
      if (each === opened) return true;
    return false;
  }

  /** Whether the field that has its turn follows itself. */
  get isCircling(): boolean {
    return !!this.current?.round;
  }

  add(field: RuledField): void {
    if (this.resting.has(field)) return;
    const { current: cause } = this;
    const round = this.courses.has(field) ? roundOf(field, cause) : 0;
    const steps = (this.steps[field.turn] ??= new Map<RuledField, Step>());
    const waiting = steps.get(field);
    // What moves a circle from outside starts it anew.
    if (waiting && waiting.round < round) return;
    steps.set(field, { field, cause, round, opened: cause?.opened });
    this.settleSoon();
  }

  open(scope: OpenedScope, work: () => void): void {
    const opened = this.isOpening(scope) ? this.current?.opened : scope;
    this.run({ cause: this.current, round: 0, opened }, work);
  }

  /** For what a turn has to wait for. */
  later(): (work: () => void) => void {
    const { current } = this;
    return (work) => this.run(current, work);
  }

  settle(): void {
    if (this.isSettling) return;
    this.isSettling = true;
    let turns = 0;
    try {
      for (let next = this.next(); next; next = this.next()) {
        const [field, step] = next;
        this.steps[field.turn].delete(field);
        this.run(step, () => this.take(field, step));
        if (++turns < Math.min(turnLimits[0] * this.courses.size, turnLimits[1])) continue;
        this.end([...this.circling], 'start');
        turns = 0;
      }
    } finally {
      this.courses.clear();
      this.circling.clear();
      this.resting.clear();
      this.isSettling = false;
    }
  }

  /** Whoever reads others comes after them: what holds only for a moment would take the place of answers. */
  private next(): [RuledField, Step] | undefined {
    const [next] = this.steps.find((steps) => steps?.size) ?? [];
    return next;
  }

  private run(step: Step | undefined, work: () => void): void {
    const { current } = this;
    this.current = step;
    try {
      work();
    } finally {
      this.current = current;
    }
  }

  private settleSoon(): void {
    if (this.isAwaited || this.isSettling) return;
    this.isAwaited = true;
    queueMicrotask(() => {
      this.isAwaited = false;
      this.settle();
    });
  }

  private take(field: RuledField, step: Step): void {
    const course = this.courses.get(field);
    const known = step.round ? course : undefined;
    if (step.round < circleLimit && !(known && known.changes > changeLimit)) {
      const changes = (known?.changes ?? 0) + Number(field.settle());
      const { value } = field;
      this.courses.set(field, { start: course?.start ?? value, first: known?.first ?? value, changes });
      if (step.round) this.circling.add(field);
      return;
    }
    const circle = circleOf(step);
    this.end(circle, 'first');
    circle.forEach((each) => this.resting.delete(each));
  }

  private end(circle: RuledField[], value: 'start' | 'first'): void {
    if (!circle.length) return;
    for (const field of circle) {
      this.resting.add(field);
      this.steps[field.turn]?.delete(field);
    }
    circle.forEach((field) => field.rest(this.courses.get(field)?.[value]));
    const names = circle
      .map(({ name }) => `'${name}'`)
      .sort()
      .join(', ');
    if (this.warnings.has(names)) return;
    this.warnings.add(names);
    console.warn(`SettlingQueue: ${names} follow each other without end, and keep their first values`);
  }
}

function roundOf(field: RuledField, cause?: Step): number {
  for (let step = cause; step; step = step.cause) if (step.field === field) return step.round + 1;
  return 0;
}

/** The fields that had their turns since this one had its last. */
function circleOf({ field, cause }: Step): RuledField[] {
  const circle = new Set([field!]);
  for (let step = cause; step && step.field !== field; step = step.cause)
    if (step.field) circle.add(step.field);
  return [...circle];
}
