import { Directive, OnInit, effect, inject, linkedSignal, untracked } from '@angular/core';
import { isString } from '@sdk';
import { KnControl } from '@library/controls/kn-control';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { LocationProvider } from '@library/foundation/location/location-provider';
import { PatternUtil } from '@library/foundation/records/pattern-util';
import { ToastService } from '@library/kit/toast/toast.service';
import { ValidatorFunctions } from '@library/foundation/validators/validator-functions';
import { FieldContainer } from '@library/form-engine/containers/field-container';
import { FormFieldService } from '@library/form-engine/behaviours/form-field-service';
import { PlaceAnswers, joinPlace, splitPlace } from '@library/form-engine/places/place-answers';
import { openParts, requiredParts, shownParts } from '@library/form-engine/places/place-parts';
import { injectText } from '@library/foundation/dictionaries/inject-text';

const { custom, isEmpty } = ValidatorFunctions;
const patternUtil = new PatternUtil();
const areSame = (a: unknown, b: unknown) => patternUtil.isEqual(a ?? null, b ?? null);
const silently = { emitEvent: false };
/** Enabling the group leaves the control as it is. */
const locked = { disabled: true };

export interface PartKind {
  key: string;
  /** Names its text. */
  label: string;
  width: string;
}

/** One of the answers that make up the field's, with an input of its own. */
export interface Part extends PartKind {
  suffix?: string;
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
export abstract class PartsInput extends FieldContainer implements OnInit {
  protected readonly location = inject(LocationProvider);
  protected readonly toasts = inject(ToastService);
  protected readonly text = injectText();
  private readonly rules = inject(FormFieldService);

  protected abstract readonly kinds: readonly PartKind[];
  parts: readonly Part[] = [];
  /** Keeps the group enabled, and checks it, where the user can't type but the device can answer. */
  guard?: KnControl;

  /** By the keys of the parts, also of those that are not shown. */
  protected readonly answers = linkedSignal<unknown, PlaceAnswers>({
    source: () => this.content,
    computation: (content, former) =>
      former && areSame(content, joinPlace(this.field, former.value))
        ? former.value
        : splitPlace(this.field, content),
  });

  constructor() {
    super();
    // Rules answer, too.
    effect(() => {
      this.answers();
      untracked(() => this.check());
    });
  }

  get isLocating(): boolean {
    return !!this.rules.place?.isLocating();
  }

  protected abstract change(key: string, answer: unknown): void;

  ngOnInit(): void {
    const { control, field } = this;
    const required = requiredParts(field, this.formService);
    const isMissing = (key: string) => required.includes(key) && this.isEmpty(key);
    this.parts = shownParts(field).map((key) => {
      const kind = this.kinds.find((each) => each.key === key)!;
      return this.createPart(kind, () => isMissing(key));
    });
    Object.keys(control.controls).forEach((key) => control.removeControl(key, silently));
    // First: a group is disabled once all its controls are.
    if (!openParts(field).length) {
      this.guard = this.createControl(null, () => required.some(isMissing));
      control.setControl('preventDisabledBubble', this.guard, silently);
    }
    this.parts.forEach((part) => control.setControl(part.key, part.control, silently));
    // The user may have been told already that something is missing here.
    if (control.submitted) control.setSubmitted();
  }

  /** Asks the device. */
  locate(): void {
    void this.rules.place?.find((found) => this.takeFound(found));
  }

  abstract clear(): void;

  protected takeFound(place: object): void {
    this.fill(place);
  }

  protected fill(content: unknown): void {
    this.control.markAsDirty();
    this.report(splitPlace(this.field, content));
  }

  protected report(answers: PlaceAnswers): void {
    const { field } = this;
    this.answers.set(answers);
    const content = joinPlace(field, answers);
    this.contentChange?.emit(content);
    // The form may no longer ask for it.
    if (!areSame(content, this.content)) this.answers.set(splitPlace(field, this.content));
    this.check();
  }

  protected check(): void {
    for (const control of Object.values(this.control.controls)) control.updateValueAndValidity(silently);
  }

  private isEmpty(key: string): boolean {
    const answer = this.answers()[key];
    return isEmpty(isString(answer) ? answer.trim() : answer);
  }

  private createPart(kind: PartKind, isMissing: () => boolean): Part {
    const { requiredFields, readOnlyFields } = this.field;
    const { requiredSuffix, optionalSuffix } = this.formService.definitionSettings;
    const isRequired = requiredFields.includes(kind.key);
    const control = this.createControl(this.answers()[kind.key], isMissing);
    if (isRequired) control.isRequired = true;
    if (readOnlyFields.includes(kind.key)) {
      control.disable(silently);
      control.component = locked;
    }
    return {
      ...kind,
      label: this.text(kind.label),
      suffix: (isRequired && requiredSuffix) || optionalSuffix,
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
