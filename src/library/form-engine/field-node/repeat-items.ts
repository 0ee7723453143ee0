import { DestroyableInjector, Injector, signal } from '@angular/core';
import { FieldTemplate, FieldType, isDictionary } from '@sdk';
import { fieldIterator } from '@library/foundation/forms/field-iterator';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { KnControlGroup } from '@library/controls/kn-control-group';
import { LinkedControl } from '@library/controls/linked-control';
import { RuntimeField } from '@library/data/runtime-definition';
import { Scope } from '../scope/scope';
import { ScopeManager } from '../scope/scope-manager';
import { startScope } from '../scope/start-scope';
import type { Answers } from './answers';
import type { FieldNode, FieldPlace } from './field-node';

const { Form, HorizontalTable, HorizontalTableMobile, VerticalTable, VerticalTableMobile } = FieldTemplate;

/** Wider screens have room for a table. */
const narrowScreen = 768;

export type RepeatView = 'forms' | 'table' | 'columns';

export function repeatView({ template }: RuntimeField, screenWidth: number): RepeatView | undefined {
  const isNarrow = screenWidth <= narrowScreen;
  switch (template) {
    case undefined:
    case Form:
      return 'forms';
    case HorizontalTable:
      return isNarrow ? 'forms' : 'table';
    case HorizontalTableMobile:
      return 'table';
    case VerticalTable:
      return isNarrow ? 'forms' : 'columns';
    case VerticalTableMobile:
      return 'columns';
    default:
      return undefined;
  }
}

/** One item of a repeat, with fields of its own. Its controls hang in that of the repeat until it ends. */
export class RepeatItem {
  readonly injector: DestroyableInjector;
  readonly scopeManager: ScopeManager;
  readonly control: KnControlGroup;

  constructor(
    readonly repeat: RuntimeField,
    readonly record: Scope,
    parent: Injector,
    /** In a table the user fills it in elsewhere: the form checks it, and its rules keep it up to date. */
    readonly hasInputs = true,
    answers?: Answers,
  ) {
    this.injector = Injector.create({ providers: [ScopeManager], parent });
    this.injector.get(ScopeManager).hasInputs = hasInputs;
    this.scopeManager = startScope(this.injector, repeat, record, undefined, answers);
    this.control = this.scopeManager.control;
    if (!hasInputs) this.takeAsFilledIn();
  }

  end(): void {
    this.injector.destroy();
  }

  takeAsFilledIn(): void {
    for (const { field } of fieldIterator(this.repeat.fields)) {
      if (field.type !== FieldType.Carousel) continue;
      // Its pages were turned there.
      const control = this.scopeManager.getControl(field);
      control?.clearValidators();
      control?.updateValueAndValidity();
    }
    // Errors that the user was told of still show when the item is there anew.
    if ((this.control.parent as LinkedControl | null)?.submitted) this.control.setSubmitted();
  }
}

/** The items that the record holds in a repeat. */
export class RepeatItems {
  private readonly shown = signal<readonly RepeatItem[]>([]);
  private hasInputs: boolean;

  readonly all = this.shown.asReadonly();

  constructor(
    private readonly repeat: FieldNode,
    private readonly place: FieldPlace,
  ) {
    const { document } = place.injector.get(WindowWrapper);
    this.hasInputs = repeatView(repeat.original, document.documentElement.clientWidth) === 'forms';
  }

  /** An item keeps its fields for as long as its record is in the list. */
  follow(content: unknown): void {
    // Other programs leave empty places in a list.
    const records: Scope[] = Array.isArray(content) ? content.filter(isDictionary) : [];
    const former = new Map(this.shown().map((item) => [item.record, item]));
    const known = this.repeat.answer.known.follow(records);
    const items = records.map((record, index) => {
      const item = former.get(record);
      if (!item || (this.hasInputs && !item.hasInputs)) return this.open(record, known[index]);
      former.delete(record);
      return item;
    });
    former.forEach((item) => item.end());
    this.shown.set(items);
  }

  /** Items that were only shown begin anew as forms. The others stay, with the files on their way into them. */
  showAs(view: RepeatView | undefined): void {
    const hasInputs = view === 'forms';
    if (hasInputs === this.hasInputs) return;
    this.hasInputs = hasInputs;
    if (hasInputs) this.follow(this.repeat.answer.content);
    else this.shown().forEach((item) => item.takeAsFilledIn());
  }

  end(): void {
    this.shown().forEach((item) => item.end());
    this.shown.set([]);
  }

  private open(record: Scope, answers: Answers): RepeatItem {
    return new RepeatItem(this.repeat.original, record, this.place.injector, this.hasInputs, answers);
  }
}
