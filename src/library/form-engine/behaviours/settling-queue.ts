import { Service } from '@angular/core';

/** A field whose value follows from others. */
export interface ComputedField {
  readonly name: string;
  readonly value: unknown;
  /** Gives its answer up, if it is still hidden. */
  clear(): void;
  compute(): void;
  write(value: unknown): void;
}

/** After so many values for one change a field will never come to rest. */
const limit = 100;

/** How a field went while a change settled. */
interface Course {
  count: number;
  first: unknown;
  /** The fields whose new values had this one computed again. */
  causes: Set<ComputedField>;
}

/**
 * Computes what a form's rules give its fields until nothing changes any more: soon after a change, before the page
 * is drawn, or at once when somebody is about to check or to store the record.
 */
@Service({ autoProvided: false })
export class SettlingQueue {
  /** Answers are given up first: a question that now shows may fill in its own. */
  private readonly clearings = new Set<ComputedField>();
  private readonly computings = new Set<ComputedField>();
  private readonly courses = new Map<ComputedField, Course>();
  private readonly ended = new Set<ComputedField>();
  private readonly warnings = new Set<string>();
  private current?: ComputedField;
  private isAwaited = false;
  private isSettling = false;

  clear(field: ComputedField): void {
    this.clearings.add(field);
    this.settleSoon();
  }

  compute(field: ComputedField): void {
    if (this.ended.has(field)) return;
    if (this.current) this.courseOf(field).causes.add(this.current);
    this.computings.add(field);
    this.settleSoon();
  }

  settle(): void {
    if (this.isSettling) return;
    this.isSettling = true;
    try {
      while (this.takeNext());
    } finally {
      this.current = undefined;
      this.courses.clear();
      this.ended.clear();
      this.isSettling = false;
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

  private takeNext(): boolean {
    const [cleared] = this.clearings;
    const [computed] = this.computings;
    this.current = cleared ?? computed;
    this.clearings.delete(cleared);
    if (cleared) cleared.clear();
    else if (computed) this.take(computed);
    return !!this.current;
  }

  private take(field: ComputedField): void {
    this.computings.delete(field);
    field.compute();
    const course = this.courseOf(field);
    if (!course.count++) course.first = field.value;
    if (course.count % limit === 0) this.endCircle(this.findCircle(field));
  }

  private courseOf(field: ComputedField): Course {
    const course = this.courses.get(field) ?? { count: 0, first: undefined, causes: new Set() };
    this.courses.set(field, course);
    return course;
  }

  /** The fields that follow this one and are followed by it; none for a field that only follows a circle. */
  private findCircle(field: ComputedField): ComputedField[] {
    const causes = this.causesOf(field);
    return causes.has(field) ? [...causes].filter((cause) => this.causesOf(cause).has(field)) : [];
  }

  private causesOf(field: ComputedField): Set<ComputedField> {
    const causes = new Set(this.courses.get(field)?.causes);
    for (const cause of causes) this.courses.get(cause)?.causes.forEach((each) => causes.add(each));
    return causes;
  }

  private endCircle(circle: ComputedField[]): void {
    if (!circle.length) return;
    for (const field of circle) {
      this.ended.add(field);
      this.computings.delete(field);
    }
    circle.forEach((field) => field.write(this.courses.get(field)?.first));
    const names = circle
      .map(({ name }) => `'${name}'`)
      .sort()
      .join(', ');
    if (this.warnings.has(names)) return;
    this.warnings.add(names);
    console.warn(`SettlingQueue: ${names} follow each other without end, and keep their first values`);
  }
}
