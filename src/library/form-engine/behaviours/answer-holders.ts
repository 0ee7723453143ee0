import { Scope } from '../scope/scope';
import type { HostedField } from './hosted-field';

const holders = new WeakMap<Scope, Map<string, Set<HostedField>>>();

/** The fields that show one member of a record: a form may ask for an answer in several ways. */
export function answerHolders(record: Scope, identifier: string): Set<HostedField> {
  const byName = holders.get(record) ?? new Map<string, Set<HostedField>>();
  const fields = byName.get(identifier) ?? new Set<HostedField>();
  holders.set(record, byName.set(identifier, fields));
  return fields;
}
