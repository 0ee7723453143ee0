import { AbstractControl, ValidatorFn } from '@angular/forms';
import { TranslateService } from '@ngx-translate/core';
import { FieldType, FieldValidator, ValidatorType, isDictionary, isGeoLocation } from '@sdk';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { SmartFormsTK } from '@library/foundation/dictionaries/smart-forms';
import { RoleFunctions } from '@library/foundation/forms/role-functions';
import { ValidatorSet } from '@library/foundation/forms/validation-mode';
import { holdsParts } from '@library/foundation/records/field-types';
import { ValidatorFunctions } from '@library/foundation/validators/validator-functions';
import { KnControl } from '@library/controls/kn-control';
import { KnControlArray } from '@library/controls/kn-control-array';
import { KnControlGroup } from '@library/controls/kn-control-group';
import { LinkedControl } from '@library/controls/linked-control';
import { RuntimeField } from '@library/data/runtime-definition';
import { originalField } from '../definition/original-field';
import { FormService } from '../form/form-service';
import { requiredParts } from '../places/place-parts';
import { CreateContext, CreateScope } from './form-validators';
import { ValidatorBuilder } from './validator-builder';

type Rules = Record<ValidatorSet, ValidatorFn[]>;

const noRules: Rules = { [ValidatorSet.Initial]: [], [ValidatorSet.RequiredExcluded]: [] };

/** Keeps a control disabled until its field's host, if there will ever be one, takes its place. */
const locked = { disabled: true };

/** Makes the controls of one scope's fields, and knows the rules of each. */
export class ControlManager {
  private readonly controls = new WeakMap<RuntimeField, LinkedControl>();
  private readonly rules = new WeakMap<AbstractControl, Rules>();
  private requiredRule?: ValidatorFn;

  constructor(
    private readonly validatorBuilder: ValidatorBuilder,
    private readonly formService: FormService,
    private readonly translate: TranslateService,
    private readonly createScope: CreateScope,
    private readonly createContext: CreateContext,
  ) {}

  buildControls(fields: readonly RuntimeField[]): Record<string, AbstractControl> {
    const controls: Record<string, AbstractControl> = {};
    fields.forEach((field, index) => {
      const position = `control${index + 1}`;
      const name = field.identifier || position;
      // The last question of a name has it; those before it are checked as well.
      if (Object.hasOwn(controls, name)) controls[position] = controls[name];
      controls[name] = this.buildControl(field);
    });
    // A group is disabled once all its controls are; this one has no host that would disable it.
    if (fields.length) controls['preventDisableBubble'] = new KnControl();
    return controls;
  }

  addControl(field: RuntimeField): KnControl {
    const rules = this.fieldRules(field);
    const disabled = this.isLocked(field);
    const value = this.answerOf(field);
    // A plain value spares the framework a second check.
    const state = disabled || isDictionary(value) ? { value, disabled } : value;
    const control = new KnControl(rules[ValidatorSet.Initial], null, null, state);
    if (disabled) control.component = locked;
    if (field.isRequired) control.isRequired = true;
    return this.record(field, control, rules);
  }

  /** For a repeat this is the group of one item. */
  addControlGroup(field: RuntimeField, children: Record<string, AbstractControl>): KnControlGroup {
    const rules = field.type === FieldType.Repeat ? this.itemRules(field) : this.fieldRules(field);
    return this.record(field, new KnControlGroup(children, null, rules[ValidatorSet.Initial]), rules);
  }

  addControlArray(field: RuntimeField, items: AbstractControl[] = []): KnControlArray {
    const rules = this.listRules(field);
    const control = new KnControlArray(items, null, rules[ValidatorSet.Initial]);
    if (this.isLocked(field)) {
      control.disable({ onlySelf: true, emitEvent: false });
      control.component = locked;
    }
    return this.record(field, control, rules);
  }

  getControl(field: RuntimeField): LinkedControl | undefined {
    return this.controls.get(originalField(field));
  }

  getValidatorFn(control: AbstractControl, set: ValidatorSet): ValidatorFn[] | undefined {
    const validators = this.rules.get(control)?.[set];
    return validators?.length || control instanceof KnControl ? validators : undefined;
  }

  /** The control is not validated anew here. */
  updateControl(field: RuntimeField, validators: readonly FieldValidator[]): void {
    const control = this.getControl(field);
    if (!control) return;
    const rules =
      field.type === FieldType.Repeat
        ? this.listRules(field, validators)
        : this.fieldRules(field, validators);
    this.rules.set(control, rules);
    control.setValidators(rules[ValidatorSet.Initial]);
  }

  private buildControl(field: RuntimeField): AbstractControl {
    // The fields of an action group get theirs in the dialog that asks for them.
    if (field.type === FieldType.ActionGroup) return new KnControlGroup({});
    if (field.type === FieldType.Repeat) return this.addControlArray(field);
    if (!RoleFunctions.isGroup(field.type)) return this.addControl(field);
    const children = field.fields.length ? this.buildControls(field.fields) : this.buildParts(field);
    return this.addControlGroup(field, children);
  }

  /** An address or a position. The input that shows it has a control for each part; until then the record counts. */
  private buildParts(field: RuntimeField): Record<string, AbstractControl> {
    const answer = this.answerOf(field);
    const parts = isDictionary(answer) ? Object.entries(answer) : [];
    const controls = Object.fromEntries(
      parts.map(([name, value]) => [name, new KnControl(null, null, null, { value, disabled: false })]),
    );
    const required = requiredParts(field, this.formService);
    if (required.length && !this.isLocked(field)) {
      const hasAll = () => required.every((part) => hasPart(this.answerOf(field), part));
      const message = this.translate.instant(SharedTermsTK.ValidatorValueRequired);
      controls['requiredParts'] = new KnControl(ValidatorFunctions.custom(hasAll, message));
    }
    return controls;
  }

  /** Rules count a stored answer, whether or not its field has come into view. */
  private answerOf({ identifier }: RuntimeField): unknown {
    return (identifier && this.createScope()[identifier]) ?? null;
  }

  private record<T extends LinkedControl>(field: RuntimeField, control: T, rules: Rules): T {
    this.controls.set(originalField(field), control);
    this.rules.set(control, rules);
    return control;
  }

  private isLocked(field: RuntimeField): boolean {
    return field.isReadOnly || !this.formService.isGranted(field);
  }

  private fieldRules(field: RuntimeField, validators: readonly FieldValidator[] = field.validators): Rules {
    if (field.type === FieldType.Stepper || !this.formService.checkFieldAndParentGranted(field))
      return noRules;
    return toRules(this.build(validators), field.isRequired ? [this.requireAnswer(field)] : []);
  }

  private requireAnswer(field: RuntimeField): ValidatorFn {
    const message = this.translate.instant(SharedTermsTK.ValidatorValueRequired);
    // Of a place the record counts: its controls hold what is being typed.
    if (holdsParts(field)) return ValidatorFunctions.custom(() => isAnswer(this.answerOf(field)), message);
    // One for all: a large form asks for it thousands of times.
    return (this.requiredRule ??= ValidatorFunctions.custom(isAnswer, message));
  }

  private itemRules(field: RuntimeField): Rules {
    if (this.isLocked(field)) return noRules;
    return toRules(this.build(field.validators.filter(isItemRule)), []);
  }

  private listRules(field: RuntimeField, validators: readonly FieldValidator[] = field.validators): Rules {
    if (!this.formService.checkFieldAndParentGranted(field)) return noRules;
    // The record counts: where the items have not come into view, there are no controls for them.
    const hasItems = ValidatorFunctions.custom((value) => {
      const items = field.identifier ? this.answerOf(field) : value;
      return Array.isArray(items) && items.length > 0;
    }, this.translate.instant(SmartFormsTK.FormRepeatFieldErrorRequired));
    const others = validators.filter((rule) => !isItemRule(rule));
    return toRules(this.build(others), field.isRequired ? [hasItems] : []);
  }

  private build(rules: readonly FieldValidator[]): ValidatorFn[] {
    return this.validatorBuilder.createValidators(rules, this.createScope, this.createContext);
  }
}

/** A list stays when its last item goes, so that no automatic value takes its place; but it answers nothing then. */
const isAnswer = (value: unknown) =>
  Array.isArray(value) ? value.length > 0 : !ValidatorFunctions.isEmpty(value);

/** The marker on a map stands beside the lines of an address. */
const hasPart = (answer: unknown, part: string) =>
  part === 'map' ? isGeoLocation(answer) : isDictionary(answer) && !ValidatorFunctions.isEmpty(answer[part]);

const toRules = (others: ValidatorFn[], required: ValidatorFn[]): Rules => ({
  [ValidatorSet.Initial]: [...others, ...required],
  [ValidatorSet.RequiredExcluded]: others,
});

const isItemRule = ({ type }: FieldValidator) => type === ValidatorType.ItemExpression;
