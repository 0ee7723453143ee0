/*
 * Makes up a record for a form by giving each field that has an identifier a fixed answer for its
 * type. The usual set holds well-formed values, and the odd set replaces some of them with values
 * that are malformed, outdated or written differently. `answerEvery` picks the set and copies the
 * answers out of it.
 */
import { Definition, FieldType, FormData } from '@sdk';
import { fieldIterator } from '@library/foundation/forms/field-iterator';

type Answers = Partial<Record<FieldType, unknown>>;

/**
 * Several values sit on an edge: 29 February, a local time that the change of clocks skips in
 * Rome, a latitude of 0, an answer of false and an empty list. Code that takes a falsy value for
 * no answer goes wrong on these.
 */
const usual: Answers = {
  Text: 'one',
  MultiText: 'one\ntwo',
  Phone: '0207946000',
  Email: 'a@b.example',
  Website: 'www.b.example',
  Number: 1,
  Cost: { amount: 150, currency: 'GBP' },
  Bool: false,
  Date: '2024-02-29',
  Time: '02:30:00',
  DateTime: '2024-03-31T02:30:00',
  ZonedDateTime: { value: '2024-03-31T02:30:00.000+00:00', tz: 'Europe/Rome' },
  Choice: 's',
  MultiChoice: ['s', 'm'],
  Lookup: { _id: 'a', _display: 'Anchor' },
  Address: { city: 'Oslo', lat: 59.9, lng: 10.7 },
  GeoLocation: { lat: 0, lng: 10.7 },
  Hierarchy: { id: 'quay', label: 'Quay', path: [{ id: 'quay', label: 'Quay' }] },
  ImageList: [{ id: 'f', name: 'plan.pdf' }],
  FileList: [],
  Link: { type: 'Form', id: 'f', label: 'Form' },
  Signature: 'data:image/png;base64,AA==',
  Repeat: [{ _id: '1', toolName: 'Saw', toolCount: null, toolDefect: 'Blunt' }],
  Step: { _lastViewedAt: '2024-02-29T10:00:00.000+00:00' },
};

/** What rules of today refuse, and what other programs wrote. */
const odd: Answers = {
  ...usual,
  Text: ' spaces at both ends ',
  MultiText: 'one\r\ntwo\r\n',
  Phone: '+44 (0)20 7946-000',
  Email: 'nobody',
  Cost: { amount: 150.5, currency: 'JPY', note: 'x' },
  Bool: 'true',
  Date: '2024-02-30',
  Time: '02:30',
  DateTime: '2024-03-31T02:30:15.123',
  Choice: 'no longer offered',
  MultiChoice: ['gone', 'm', 's', 'wednesday', 'monday', 'friday', 'sunday'],
  Lookup: { _id: 'a', _display: 'Anchor', weight: { kg: 1 } },
  ImageList: [{ id: 'f' }, { name: 'no id' }],
};

/** A record with an answer for each field of a form. */
export function answerEvery({ fields }: Definition, kind: 'usual' | 'odd' = 'usual'): FormData {
  // The odd set starts from the usual one, so types without an odd value keep their usual answer.
  const answers = kind === 'odd' ? odd : usual;
  const answered = [...fieldIterator(fields)].filter(
    ({ field }) => field.identifier && field.type in answers,
  );
  // The copy lets a test change its record without altering the constants. Two fields of one type
  // still share one object within the record, because `structuredClone` keeps such links.
  return structuredClone(
    Object.fromEntries(answered.map(({ field }) => [field.identifier!, answers[field.type]])),
  );
}
