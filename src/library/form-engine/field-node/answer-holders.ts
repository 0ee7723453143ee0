import { Scope } from '../scope/scope';
import type { FieldNode } from './field-node';

const holders = new WeakMap<Scope, Map<string, Set<FieldNode>>>();

/** The fields that show one member of a record: a form may ask for an answer in several ways. */
export function answerHolders(record: Scope, identifier: string): Set<FieldNode> {
  const byName = holders.get(record) ?? new Map<string, Set<FieldNode>>();
  const fields = byName.get(identifier) ?? new Set<FieldNode>();
  holders.set(record, byName.set(identifier, fields));
  return fields;
}
