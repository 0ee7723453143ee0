import { AfterViewInit, Directive, OnInit, inject, linkedSignal, signal } from '@angular/core';
import { GeoLocation, ensureError, isAbortError, isGeoLocation, isNumber } from '@sdk';
import { KnControl } from '@library/controls/kn-control';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { LocationProvider } from '@library/foundation/location/location-provider';
import { PatternUtil } from '@library/foundation/records/pattern-util';
import { ToastService } from '@library/kit/toast/toast.service';
import { ValidatorFunctions } from '@library/foundation/validators/validator-functions';
import { FieldContainer } from '@library/form-engine/containers/field-container';
import { WorkflowService } from '@library/form-engine/workflow/workflow-service';
import { injectText } from '@library/foundation/dictionaries/inject-text';

const { custom, isEmpty } = ValidatorFunctions;
const patternUtil = new PatternUtil();
const areSame = (a: unknown, b: unknown) => patternUtil.isEqual(a ?? null, b ?? null);
const silently = { emitEvent: false };
/** Enabling the group leaves the control as it is. */
const locked = { disabled: true };

export type Answers = Readonly<Record<string, unknown>>;

export interface PartKind {
  key: string;
  /** Names its text. */
  label: string;
  width: string;
}

/** One of the answers that make up the field's, with an input of its own. */
export interface Part extends PartKind {
  suffix?: string;
  isRequired: boolean;
  control: KnControl;
  change: (answer: unknown) => void;
}

/**
 * The base of the inputs that take a place in several parts, or from the device. The parts hold what the user is
 * about to answer; the record gets it once it makes sense as a whole.
 */
@Directive({
  host: {
    class: 'kn-box',
    '[class.error]': 'hasError()',
    '[class.disabled]': 'isDisabled() && !isSummary',
    '[style.display]': 'parts.length ? "block" : "none"',
  },
})
export abstract class PartsInput extends FieldContainer implements OnInit, AfterViewInit {
  protected readonly location = inject(LocationProvider);
  protected readonly toasts = inject(ToastService);
  protected readonly text = injectText();
  private readonly workflow = inject(WorkflowService);

  protected abstract readonly name: string;
  /** In the order in which they are shown. */
  protected abstract readonly kinds: readonly PartKind[];
  parts: readonly Part[] = [];
  /** Keeps the group enabled, and checks it, where the user can't type but the device can answer. */
  guard?: KnControl;

  /** By the keys of the parts, also of those that are not shown. */
  protected readonly answers = linkedSignal<unknown, Answers>({
    source: () => this.content,
    computation: (content, former) =>
      former && areSame(content, this.join(former.value)) ? former.value : this.split(content),
  });
  readonly isLocating = signal(false);

  protected abstract split(content: unknown): Answers;
  /** Gives nothing as long as the answers are no place. */
  protected abstract join(answers: Answers): object | undefined;
  protected abstract change(key: string, answer: unknown): void;
  protected abstract findDevice(): Promise<object>;

  ngOnInit(): void {
    const { control, field } = this;
    this.parts = this.kinds
      .filter(({ key }) => field.visibleFields.includes(key))
      .map((kind) => this.createPart(kind));
    Object.keys(control.controls).forEach((key) => control.removeControl(key, silently));
    this.parts.forEach((part) => control.setControl(part.key, part.control, silently));
    // The user may have been told already that something is missing here.
    if (control.submitted) control.setSubmitted();
    if (this.parts.some((part) => part.control.component !== locked)) return;
    this.guard = this.createControl(this.content, () =>
      this.parts.some(({ key, isRequired }) => this.isMissing(key, isRequired)),
    );
    control.setControl('preventDisabledBubble', this.guard, silently);
  }

  ngAfterViewInit(): void {
    const isAsked = this.field.autoDetect || !this.parts.length;
    const mayAnswer = this.workflow.isOpen(this.field) && !this.control.disabled;
    if (isAsked && mayAnswer && !this.hasAnswer()) void this.locate(() => !this.hasAnswer());
  }

  /** Asks the device. */
  async locate(isWanted = () => true): Promise<void> {
    this.isLocating.set(true);
    try {
      await this.node.answer.later(this.findDevice(), (found) => isWanted() && this.fill(found));
    } catch (error) {
      if (isAbortError(error)) return;
      if (this.parts.length) this.toasts.error(ensureError(error).message);
      else console.error(`${this.name} - auto-locate failed`, error);
    }
    this.isLocating.set(false);
  }

  abstract clear(): void;

  protected fill(content: unknown): void {
    this.control.markAsDirty();
    this.report(this.split(content));
  }

  protected report(answers: Answers): void {
    this.answers.set(answers);
    const content = this.join(answers);
    this.contentChange?.emit(content);
    // The form may no longer ask for it.
    if (!areSame(content, this.content)) this.answers.set(this.split(this.content));
    this.guard?.setValue(content ?? null, silently);
    this.parts.forEach((part) => part.control.updateValueAndValidity(silently));
  }

  protected isMissing(key: string, isRequired: boolean): boolean {
    return isRequired && isEmpty(this.answers()[key]);
  }

  private hasAnswer(): boolean {
    if (!this.parts.length) return isGeoLocation(this.content);
    return this.parts.some(({ key }) => !isEmpty(this.answers()[key]));
  }

  private createPart(kind: PartKind): Part {
    const { requiredFields, readOnlyFields } = this.field;
    const { requiredSuffix, optionalSuffix } = this.formService.definitionSettings;
    const isRequired = requiredFields.includes(kind.key);
    const control = this.createControl(this.answers()[kind.key], () => this.isMissing(kind.key, isRequired));
    if (isRequired) control.isRequired = true;
    if (readOnlyFields.includes(kind.key)) {
      control.disable(silently);
      control.component = locked;
    }
    return {
      ...kind,
      label: this.text(kind.label),
      suffix: (isRequired && requiredSuffix) || optionalSuffix,
      isRequired,
      control,
      change: (answer) => this.change(kind.key, answer),
    };
  }

  private createControl(value: unknown, isMissing: () => boolean): KnControl {
    const message = this.text(SharedTermsTK.ValidatorValueRequired);
    const state = { value: value ?? null, disabled: this.control.disabled };
    return new KnControl(
      custom(() => !isMissing(), message),
      null,
      null,
      state,
    );
  }
}

/** The position that a record holds, without what else it holds. */
export function toPosition(place: unknown): GeoLocation | undefined {
  if (!isGeoLocation(place)) return undefined;
  const { lat, lng, zoom } = place;
  return { lat, lng, ...(isNumber(zoom) && { zoom }) };
}
