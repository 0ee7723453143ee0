/*
 * Defines the kinds of claims a user can be given, each with the type of its value; the choice
 * types also list their options. The demo content takes the list over as it is.
 */
import type { ClaimConfig, FieldType } from './shapes.ts';

/**
 * The type doubles as the id, so types must be unique for a lookup by id to work. Without options
 * the key is absent, not undefined.
 */
function claim(
  type: string,
  label: string,
  valueType: FieldType,
  options?: ClaimConfig['options'],
): ClaimConfig {
  return { id: type, type, label, valueType, ...(options && { options }) };
}

/** One of each kind. Users have claims of other types, too. */
export const claims: ClaimConfig[] = [
  claim('certificate', 'Certificate', 'Choice', [
    { id: 'scaffolds', display: 'Scaffolds' },
    { id: 'cranes', display: 'Cranes' },
    { id: 'first-aid', display: 'First aid' },
  ]),
  claim('machines', 'Machines', 'MultiChoice', [
    { id: 'crane', display: 'Crane' },
    { id: 'forklift', display: 'Forklift truck' },
    { id: 'boat', display: 'Work boat' },
  ]),
  claim('languages', 'Languages', 'TextArray'),
  claim('firstAider', 'First aider', 'Bool'),
  claim('staffNumber', 'Staff number', 'Number'),
  claim('trainedOn', 'Last safety training', 'Date'),
  claim('badgeUntil', 'Badge valid until', 'DateTime'),
  claim('emergencyPhone', 'Phone in an emergency', 'Phone'),
  claim('privateEmail', 'Private e-mail', 'Email'),
  claim('portfolio', 'Portfolio', 'Website'),
  claim('locker', 'Locker', 'Text'),
];
