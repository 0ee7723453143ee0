/*
 * Finds the steps of a stepper and keeps, in the scope, when each was last viewed and last
 * completed. A record lies under the step's identifier and is created by `markViewed`, so that has
 * to run before `markCompleted`. From the view times `lastViewedStep` tells where to resume.
 */
import { FieldType, isString } from '@sdk';
import { DateFunctions } from '@library/foundation/dates/date-functions';
import { DATE_TIME_MILLIS_OFFSET_FORMAT } from '@library/foundation/dates/date-patterns';
import { FormFunctions } from '@library/foundation/forms/form-functions';
import { StepMetadataField } from '@library/foundation/records/step-metadata-field';
import { RuntimeField } from '@library/data/runtime-definition';
import { Scope } from '../../scope/scope';

/** What a record keeps of a step. */
type StepRecord = Partial<Record<StepMetadataField, string>>;

/** Also those of the steppers inside, in the order of the definition. */
export function collectSteps(
  { fields }: RuntimeField,
  isVisible: (step: RuntimeField) => boolean,
): RuntimeField[] {
  // Step a, a stepper with b and c, then step d give a, b, c, d. Children of other types are
  // dropped, and `isVisible` is asked about steps only, not about the steppers inside.
  return fields.flatMap((field) => {
    if (field.type === FieldType.Stepper) return collectSteps(field, isVisible);
    return field.type === FieldType.Step && isVisible(field) ? [field] : [];
  });
}

export function stepRecord(scope: Scope, { identifier }: RuntimeField): StepRecord | undefined {
  if (!identifier) throw new Error('FormStepper: Steps must have an identifier');
  // Null and a missing entry both come back as undefined, so callers need just one check.
  return (scope[identifier] as StepRecord | null) ?? undefined;
}

/** Whether the user has been at the step before. */
export function wasViewed(scope: Scope, { identifier }: RuntimeField): boolean {
  return !!identifier && !!(scope[identifier] as StepRecord | null)?._lastViewedAt;
}

export function markViewed(scope: Scope, step: RuntimeField): void {
  // An existing record is reused, so viewing a step again keeps its completion time.
  const record = stepRecord(scope, step) ?? {};
  record[StepMetadataField.LastViewedAt] = FormFunctions.getUTCTime();
  scope[step.identifier!] = record;
}

export function markCompleted(scope: Scope, step: RuntimeField): void {
  const record = stepRecord(scope, step);
  if (!record) throw new Error('FormStepper: _lastViewedAt must be set prior to _lastCompletedAt');
  record[StepMetadataField.LastCompletedAt] = FormFunctions.getUTCTime();
}

/** Where the user left the stepper; of equal times the first. */
export function lastViewedStep(scope: Scope, steps: RuntimeField[]): RuntimeField | undefined {
  const viewed = steps.filter((step) => stepRecord(scope, step));
  // A single record is returned without reading its time; from two on, each needs a valid one or
  // `viewedAt` throws.
  if (viewed.length < 2) return viewed[0];
  const times = new Map(viewed.map((step) => [step, viewedAt(stepRecord(scope, step)!)]));
  // Times of 100, 300 and 300 give the second step, as an equal time doesn't replace the one
  // found.
  return viewed.reduce((last, step) => (times.get(step)! > times.get(last)! ? step : last));
}

function viewedAt(record: StepRecord): number {
  const text = record[StepMetadataField.LastViewedAt];
  const time = isString(text) && DateFunctions.parseFallbackISO(text, DATE_TIME_MILLIS_OFFSET_FORMAT);
  // Comparisons with NaN are false, so an unreadable date would quietly yield a wrong step if it
  // got through.
  if (!time || Number.isNaN(+time)) throw new Error('FormStepper: unable to compare invalid dates');
  return +time;
}
