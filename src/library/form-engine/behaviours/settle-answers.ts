import { FieldType } from '@sdk';
import { fieldIterator } from '@library/foundation/forms/field-iterator';
import { holdsQuestions } from '@library/foundation/records/field-types';
import { RuntimeField } from '@library/data/runtime-definition';
import { answerIn } from '../field-node/answer';
import { count, countingOf } from '../field-node/counted-record';
import type { FieldNode } from '../field-node/field-node';
import { ScopeManager } from '../scope/scope-manager';

/**
 * Takes the answers that a condition hides out of the record, and brings back those that it shows again: of one field,
 * or of all in a container. What others answered, and what was hidden when the form opened, stays without counting.
 */
export function settleAnswers({ original }: FieldNode, scopeManager: ScopeManager, isOpening: boolean): void {
  const fields = fieldIterator([original], undefined, {
    canDive: holdsQuestions,
    canIterate: (each) => !holdsQuestions(each) && each.type !== FieldType.ActionGroup,
  });
  for (const { field } of fields) {
    if (!field.identifier) continue;
    const isChanged = scopeManager.fields.isLeftOut(field)
      ? leaveOut(field, field.identifier, scopeManager, isOpening)
      : bringBack(field, field.identifier, scopeManager);
    if (isChanged) scopeManager.getControl(field)?.updateValueAndValidity();
  }
}

function leaveOut(
  field: RuntimeField,
  name: string,
  scopeManager: ScopeManager,
  isOpening: boolean,
): boolean {
  const { scope, fields } = scopeManager;
  const answer = answerIn(scope, name);
  const others = [...answer.holders].filter((holder) => !holder.isLeftOut);
  // Another question for the same answer keeps what the user gave, but fills in an automatic value of its own.
  const { giver, question } = answer.origin ?? { giver: 'user' };
  const isOwn = giver !== 'user' && question === fields.find(field)?.answer.question;
  if (scope[name] == null || (others.length && !(isOwn && others.some(({ original }) => original.autofill))))
    return false;
  if (!others.length && (isOpening || !fields.mayAnswer(field))) {
    for (let each: ScopeManager | undefined = scopeManager; each; each = each.parent) countingOf(each.scope);
    return count(scope, name, false);
  }
  answer.keep(scope[name]);
  answer.origin = undefined;
  scope[name] = undefined;
  others.forEach((holder) => {
    holder.answer.follow(undefined);
    holder.rules?.fill();
  });
  return true;
}

function bringBack(field: RuntimeField, name: string, { scope, fields }: ScopeManager): boolean {
  if (count(scope, name, true)) return true;
  if (scope[name] != null || !fields.mayAnswer(field)) return false;
  const answer = answerIn(scope, name);
  const value = answer.bringBack(fields.find(field)?.answer.question);
  if (value === undefined) return false;
  scope[name] = value;
  answer.holders.forEach((holder) => holder.answer.follow(value));
  return true;
}
