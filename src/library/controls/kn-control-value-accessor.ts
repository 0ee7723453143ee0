import {
  DestroyRef,
  Directive,
  forwardRef,
  inject,
  Injector,
  Input,
  Provider,
  signal,
  Type,
  untracked,
} from '@angular/core';
import { ControlContainer, ControlValueAccessor, NG_VALUE_ACCESSOR } from '@angular/forms';
import { PatternUtil } from '@library/foundation/records/pattern-util';
import { Subscription } from 'rxjs';
import { KnControl } from './kn-control';

const silently = { emitEvent: false };
const nothing = Symbol('nothing');

/** An output, or an event emitter. */
interface ValueChangeOutput<Value> {
  emit(value: Value | undefined): void;
  subscribe(listener: (value: Value | undefined) => void): unknown;
}

/** Every input provides itself with this, so that the framework's form directives accept it. */
export const provideValueAccessor = (input: () => Type<unknown>): Provider => ({
  provide: NG_VALUE_ACCESSOR,
  useExisting: forwardRef(input),
  multi: true,
});

/**
 * The base of every input. The value lives in one control: the one bound through `control`, the one that the
 * enclosing form holds under `formControlName`, or else a private one. The getters tell the template when to
 * draw anew, as do `showError` and `submitted` of the control; its other members do not.
 */
@Directive()
export abstract class KnControlValueAccessor<Value = unknown> implements ControlValueAccessor {
  protected readonly injector = inject(Injector);
  protected readonly patternUtil = new PatternUtil();
  protected readonly subscriptions = new Subscription();

  /** Declared by the inputs that report changes. */
  declare readonly valueChange?: ValueChangeOutput<Value>;

  protected onTouched: () => void = () => undefined;
  protected onChanged: (value: unknown) => void = () => undefined;

  private readonly _control = signal<KnControl<Value> | null>(null);
  private privateControl?: KnControl<Value>;
  private _formControlName?: string;
  private _previousValue?: Value;
  private valueBindingTouched = false;
  /** The event of this value comes from checking it again: it is not reported twice. */
  private recheckedValue: unknown = nothing;
  private valueChangesSubscription?: Subscription;

  constructor() {
    inject(DestroyRef).onDestroy(() => {
      this.subscriptions.unsubscribe();
      this.valueChangesSubscription?.unsubscribe();
    });
  }

  @Input()
  get disabled(): boolean {
    this.control.revision();
    return this.control.disabled;
  }
  set disabled(disabled: boolean | string | null | undefined) {
    const { control } = this;
    const disable = disabled === true || disabled === 'true';
    if (disable === control.disabled) return;
    if (disable) control.disable(silently);
    else control.enable(silently);
    this.onDisabledChanges(control.disabled);
  }

  @Input()
  get formControlName(): string | undefined {
    return this._formControlName;
  }
  set formControlName(name: string | undefined) {
    this._formControlName = name;
    this.forgetControl();
  }

  @Input()
  get value(): Value | null | undefined {
    this.control.revision();
    return this.control.value;
  }
  set value(value: Value | null | undefined) {
    const { control } = this;
    this.valueBindingTouched = true;
    if (this.patternUtil.isEqual(value, control.value)) return;
    this._previousValue = this.patternUtil.copy(value) as Value;
    control.setValue(value, silently);
  }

  @Input()
  get control(): KnControl<Value> {
    if (!untracked(this._control)) untracked(() => this.attach(this.findControl()));
    return this._control()!;
  }
  set control(control: KnControl<Value> | null | undefined) {
    if (!control) return;
    const former = untracked(this._control);
    if (former && former === this.privateControl) {
      // What was bound before the control arrived moves over to it.
      if (this.valueBindingTouched) control.setValue(former.value, silently);
      if (former.disabled) control.disable(silently);
    }
    this.attach(control);
  }

  writeValue(value: Value): void {
    this.value = value;
  }

  setDisabledState(disabled: boolean): void {
    this.disabled = disabled;
  }

  registerOnChange(callback: (value: unknown) => void): void {
    this.onChanged = callback;
    // The framework registers anew when the enclosing form is replaced: the name then means another control.
    if (this._formControlName && untracked(this._control) !== this.privateControl) this.forgetControl();
  }

  registerOnTouched(callback: () => void): void {
    this.onTouched = callback;
  }

  /** Decides whether a change is reported; called at each event of the control, also without a change. */
  protected valueEmitPredicate(value: Value | undefined, previousValue: Value | undefined): boolean {
    return !this.patternUtil.isEqual(value, previousValue);
  }

  /** Told when the control is disabled or enabled, often twice. */
  protected onDisabledChanges(_isDisabled: boolean): void {
    // For inputs that hold more than their control.
  }

  protected get controlContainer(): ControlContainer {
    return this.injector.get(ControlContainer);
  }

  protected updateSubscription(): void {
    const { control } = this;
    const onDisabledChange = (isDisabled: boolean) => this.onDisabledChanges(isDisabled);
    this.valueChangesSubscription?.unsubscribe();
    this.valueChangesSubscription = control.valueChanges.subscribe((value) =>
      this.onValueChanges(value, this._previousValue),
    );
    control.registerOnDisabledChange(onDisabledChange);
    this.valueChangesSubscription.add(() => control.unregisterOnDisabledChange(onDisabledChange));
  }

  protected onValueChanges(newValue: Value | null | undefined, previousValue: Value | undefined): void {
    const value = newValue ?? undefined;
    const isReported = this.valueEmitPredicate(value, previousValue);
    if (!isReported || !this.valueChange || Object.is(value, this.recheckedValue)) return;
    this._previousValue = this.patternUtil.copy(value);
    this.valueChange.emit(value);
    this.recheck(value);
  }

  /** Rules may read the record that a handler of `valueChange` has just written. */
  private recheck(value: Value | undefined): void {
    this.recheckedValue = value;
    try {
      this.control.updateValueAndValidity({ onlySelf: true });
    } finally {
      this.recheckedValue = nothing;
    }
  }

  private findControl(): KnControl<Value> {
    const name = this._formControlName;
    const control = name ? this.controlContainer.control?.get(name) : null;
    if (control) return control as KnControl<Value>;
    if (name) console.error(`Control not found for formControlName: '${name}'.`);
    return (this.privateControl = new KnControl<Value>());
  }

  private attach(control: KnControl<Value>): void {
    this._control.set(control);
    this._previousValue = this.patternUtil.copy(control.value ?? undefined);
    this.updateSubscription();
  }

  private forgetControl(): void {
    this.valueChangesSubscription?.unsubscribe();
    this._control.set(null);
  }
}
