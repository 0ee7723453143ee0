/*
 * Says for each field type which component edits its value and which members of the field are
 * bound to it. The ValueInput directive looks a type up here, creates the component and binds the
 * listed names as its inputs. A type without an entry gives undefined, and the directive then
 * draws nothing. To support a further type, add an entry to inputs; the exported type and table
 * follow from it.
 */
import { Type } from '@angular/core';
import { FieldType } from '@sdk';
import { RuntimeField } from '@library/data/runtime-definition';
import { Cost } from '../cost/cost';
import { KnDate } from '../date/date';
import { DatetimeTz } from '../datetime-tz/datetime-tz';
import { KnDatetime } from '../datetime/datetime';
import { NumberInput } from '../number/number-input';
import { Signature } from '../signature/signature';
import { Email } from '../text/email';
import { Phone } from '../text/phone';
import { Text } from '../text/text';
import { Url } from '../text/url';
import { Textarea } from '../textarea/textarea';
import { KnTime } from '../time/time';

/** What sets an input up: the members of a field that inputs have under the same name. */
export type ValueInputMembers = Partial<
  Pick<RuntimeField, 'label' | 'placeholder' | 'maxLength' | 'precision' | 'currency' | 'format' | 'step'>
>;

interface ValueInputKind {
  component: Type<unknown>;
  /**
   * Each name is bound as an input of the component, so it has to be one in its template as well.
   */
  members: readonly (keyof ValueInputMembers)[];
}

/**
 * A name compiles only if both the component's class and ValueInputMembers have it. The check sees
 * members of the class, not whether they are inputs.
 */
const takes = <Input>(
  component: Type<Input>,
  ...members: (keyof Input & keyof ValueInputMembers)[]
): ValueInputKind => ({ component, members });

/**
 * With satisfies the entries are checked while the keys stay exact. An annotation as a Partial
 * record would make ValueInputType accept every FieldType.
 */
const inputs = {
  [FieldType.Text]: takes(Text, 'label', 'placeholder', 'maxLength'),
  [FieldType.MultiText]: takes(Textarea, 'label', 'placeholder', 'maxLength'),
  [FieldType.Phone]: takes(Phone, 'label', 'placeholder', 'maxLength'),
  [FieldType.Email]: takes(Email, 'label', 'placeholder', 'maxLength'),
  [FieldType.Website]: takes(Url, 'label', 'placeholder', 'maxLength'),
  [FieldType.Number]: takes(NumberInput, 'label', 'placeholder', 'precision'),
  [FieldType.Cost]: takes(Cost, 'label', 'placeholder', 'currency'),
  [FieldType.Date]: takes(KnDate, 'label', 'placeholder', 'format'),
  [FieldType.Time]: takes(KnTime, 'label', 'placeholder', 'format', 'step'),
  [FieldType.DateTime]: takes(KnDatetime, 'label', 'placeholder', 'format', 'step'),
  [FieldType.ZonedDateTime]: takes(DatetimeTz, 'label', 'placeholder', 'format', 'step'),
  [FieldType.Signature]: takes(Signature, 'label'),
} satisfies Partial<Record<FieldType, ValueInputKind>>;

/** Types whose value is a single one. */
export type ValueInputType = keyof typeof inputs;

/** Which input edits a single value of each type, and what it takes from its field. */
export const valueInputs: Partial<Record<FieldType, ValueInputKind>> = inputs;
