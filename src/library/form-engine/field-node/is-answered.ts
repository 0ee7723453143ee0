/*
 * Decides whether an item of a repeat holds anything that a person gave. Uploads under way count
 * first, then the record is walked field by field together with the known answers, going down into
 * the items of inner repeats.
 */
import { FieldType, isDictionary } from '@sdk';
import { fieldIterator } from '@library/foundation/forms/field-iterator';
import { isBlank } from '@library/foundation/records/is-blank';
import { RuntimeField } from '@library/data/runtime-definition';
import { Scope } from '../scope/scope';
import { Answers } from './answers';
import { RepeatItem } from './repeat-items';

const { Repeat, Step } = FieldType;

/** Whether anybody has answered anything in an item, also what this user may not see. */
export function isAnswered(item: RepeatItem): boolean {
  return isUploading(item) || holdsAnswer(item.record, item.scopeManager.answers, item.repeat);
}

function isUploading({ scopeManager }: RepeatItem): boolean {
  return scopeManager.fields.all.some((node) => node.isUploading || node.items?.all().some(isUploading));
}

function holdsAnswer(record: Scope, answers: Answers, repeat: RuntimeField): boolean {
  // Fields inside an inner repeat belong to the records of its items, so they are looked up there
  // and not in this record.
  const fields = fieldIterator(repeat.fields, undefined, { canDive: ({ type }) => type !== Repeat });
  for (const { field } of fields) {
    const { identifier, type, bindTo } = field;
    // A step notes when it was seen.
    if (!identifier || type === Step || bindTo) continue;
    const answer = answers.of(identifier);
    if (answer.isKept) return true;
    if (isBlank(record[identifier])) continue;
    if (type === Repeat) {
      const items = [record[identifier]].flat().filter(isDictionary);
      const known = answer.follow(items);
      // A list is no answer by itself: `[{ _id: 'b' }]` has an item, but its text is blank, so the
      // result is false.
      if (items.some((item, index) => holdsAnswer(item, known[index], field))) return true;
    } else if ((answer.origin?.giver ?? 'user') === 'user') return true;
  }
  return false;
}
