import { FieldType } from '@sdk';
import { fieldIterator } from '@library/foundation/forms/field-iterator';
import { holdsQuestions } from '@library/foundation/records/field-types';
import { RuntimeField } from '@library/data/runtime-definition';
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
  const { scope, fields, answers } = scopeManager;
  const answer = answers.of(name);
  const holders = [...answer.holders];
  const others = holders.filter((holder) => !holder.isLeftOut);
  // Another question for the same answer keeps what the user gave, but fills in an automatic value of its own.
  const { giver, question } = answer.origin ?? { giver: 'user' };
  const isOwn = giver !== 'user' && question === fields.find(field)?.answer.question;
  // None is kept, too: formulas would read a cleared number as 0.
  if (
    scope[name] === undefined ||
    (others.length && !(isOwn && others.some(({ original }) => original.autofill)))
  )
    return false;
  for (let each: ScopeManager | undefined = scopeManager; each; each = each.parent)
    each.answers.isPartial = true;
  if (!others.length && ((isOpening && !answer.isNew) || !fields.mayAnswer(field))) {
    const { isCounted } = answer;
    answer.isCounted = false;
    return isCounted;
  }
  answer.keep(scope[name]);
  scope[name] = undefined;
  others.forEach((holder) => {
    holder.answer.follow(undefined);
    holder.rules?.fill();
  });
  return true;
}

function bringBack(field: RuntimeField, name: string, { scope, fields, answers }: ScopeManager): boolean {
  const answer = answers.of(name);
  const { isCounted } = answer;
  answer.isCounted = true;
  if (!isCounted) return true;
  const question = fields.find(field)?.answer.question;
  // What the user has emptied since makes way only for what he has answered to this question.
  const isEmptied = answer.origin?.giver === 'user' && !answer.isKeptFor(question);
  if (scope[name] != null || isEmptied || !fields.mayAnswer(field)) return false;
  const value = answer.bringBack(question);
  if (value !== undefined) scope[name] = value;
  // Also without an answer: they may still show that to another question.
  answer.holders.forEach((holder) => holder.answer.follow(value));
  return value !== undefined;
}
