import { signal } from '@angular/core';
import { Subject } from 'rxjs';
import { PatternUtil } from '@library/foundation/records/pattern-util';
import { KnControl } from '@library/controls/kn-control';
import { LinkedControl } from '@library/controls/linked-control';
import { RuntimeField } from '@library/data/runtime-definition';
import { Scope } from '../scope/scope';
import { answerHolders } from './answer-holders';
import { FieldTypeComponent } from './field-type-component';

const patternUtil = new PatternUtil();

/** A field where it stands in a form: the component that shows it, its control and its place in the record. */
export class HostedField {
  private readonly isHidden = signal(false);
  private record: Scope = {};
  private value: unknown;
  /** This one and others that show the same answer. */
  private holders?: Set<HostedField>;

  readonly hiddenChanges = new Subject<boolean>();

  constructor(
    readonly field: RuntimeField,
    readonly component: FieldTypeComponent,
    readonly control?: LinkedControl | null,
    /** A closed section stays disabled, whether it shows or not. */
    private readonly isClosed = false,
  ) {
    component.field = field;
    if (!control) return;
    control.component = this;
    component.control = control;
    if (field.isReadOnly) control.disable({ onlySelf: true, emitEvent: false });
  }

  /** The control refuses to be enabled while this holds. */
  get disabled(): boolean {
    return this.field.isReadOnly || this.hidden || this.isClosed;
  }

  get hidden(): boolean {
    return this.isHidden();
  }

  set hidden(hidden: boolean | null | undefined) {
    if (hidden == null || hidden === this.hidden) return;
    this.isHidden.set(hidden);
    if (hidden) this.control?.disable();
    else if (!this.control?.parent?.disabled) this.control?.enable();
    this.hiddenChanges.next(hidden);
  }

  get scope(): Scope {
    return this.record;
  }

  set scope(scope: Scope | null | undefined) {
    const { identifier } = this.field;
    this.record = scope ?? {};
    this.component.scope = this.record;
    this.release();
    if (identifier) {
      this.content = this.record[identifier];
      this.holders = answerHolders(this.record, identifier).add(this);
    }
    // The form's rules count a stored answer, whatever shows it.
    const { control, content } = this;
    if (control instanceof KnControl && content != null) control.setValue(content, { emitEvent: false });
  }

  /** For a field with an identifier, what the record holds at this moment. */
  get content(): unknown {
    return this.field.identifier ? this.record[this.field.identifier] : this.value;
  }

  set content(content: unknown) {
    this.value = content;
    this.component.content = content;
  }

  /** Takes over what the user answered. */
  answer(value: unknown): void {
    if (this.field.identifier) this.record[this.field.identifier] = value;
    this.content = value;
    this.holders?.forEach((other) => {
      if (other !== this) other.content = value;
    });
  }

  /** Has the input show the record's value again. */
  restore(): void {
    this.component.content = this.content;
  }

  /** No longer follows the answers of others. */
  release(): void {
    this.holders?.delete(this);
  }

  /** Writes what a rule computed. Whoever calls it has asked whether it may. */
  setValue(value: unknown): void {
    if (patternUtil.isEqual(value, this.content)) return;
    this.answer(value);
    if (this.control instanceof KnControl) this.control.setValue(value);
    else if (value == null) this.control?.reset();
    else this.control?.patchValue(value);
  }
}
