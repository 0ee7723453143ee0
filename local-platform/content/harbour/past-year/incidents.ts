/*
 * Invents one incident at a time, as a list of one or two revisions of the same document. Each
 * choice is drawn from the Random passed in, which pastYear shares between all records of a call,
 * so the order of the draws matters to what later records contain. The report is built first; the
 * closing is a copy of it with the changed keys on top.
 */
import type { StoredDocument } from '../../shapes.ts';
import { photos } from '../photos.ts';
import { signature } from '../signature.ts';
import { inspectors, placeOf, supervisors } from './people.ts';
import type { Random } from './random.ts';
import { later, toWallClock, workingTime } from './working-time.ts';

const things = [
  'A plank',
  'A rope',
  'A ladder',
  'The crane hook',
  'A pallet',
  'A hose',
  'The work boat',
  'A lamp',
];

/**
 * The keys must match the severities picked below, since the chosen severity selects the list that
 * ends the title.
 */
const events = {
  'near-miss': [
    'fell on the path',
    'slipped from its place',
    'swung over the stairs',
    'came loose in the wind',
  ],
  injury: ['hit a hand', 'fell on a foot', 'made somebody slip', 'cut an arm'],
  damage: ['broke', 'got caught in the winch', 'was run over by a truck', 'fell into the water'],
} as const;

const descriptions = [
  'Nobody had tied it down after the night shift, and the wind did the rest.',
  'It had been reported the week before. The red label was gone.',
  'The ground was wet and the lamp above was out.',
  'Two people were near. Both are well and went on after a break.',
];

const measures = [
  'Tied down and checked by the shift leader.',
  'Replaced; the old one went to the workshop.',
  'Closed the path until the light works again.',
  'Talked about it in the morning round of all teams.',
];

const pictures = photos.map(({ id, name }) => ({ id, name }));

/** A report, and in most cases its closing some days later. */
export function createIncident(random: Random, now: Date): StoredDocument[] {
  const at = workingTime(random, now);
  // Repeated entries act as weights: with an even pick, three of six are near misses, two are
  // damage and one is an injury. The const assertion keeps the literal types, so the result can
  // index events.
  const severity = random.pick([
    'near-miss',
    'near-miss',
    'near-miss',
    'damage',
    'damage',
    'injury',
  ] as const);
  const inspector = random.pick(inspectors);
  // Spreading false adds nothing, so a report without a description or photos lacks the key
  // altogether. happenedAt lies at or before at: a draw of 90 gives -1.5 for later.
  const reported = {
    bucket: 'incidents',
    by: inspector.username,
    at,
    id: random.id(),
    _definitionIdentifier: 'incident-report',
    _definitionVersion: 1,
    _state: 'Reported',
    _action: 'Report',
    _history: [{ state: 'Start', action: 'Report' }],
    title: `${random.pick(things)} ${random.pick(events[severity])}`,
    happenedAt: toWallClock(later(at, -random.below(180) / 60)),
    place: placeOf(random.pick(inspector.units!)),
    severity,
    ...(random.happens(70) && { description: random.pick(descriptions) }),
    ...(random.happens(40) && { photos: [random.pick(pictures)] }),
    signature,
  };
  const closedAt = later(at, 2 + random.below(200));
  // A closing that would lie ahead of now is left out, so recent reports stay open. For an earlier
  // year pastYear passes the end of that year as now.
  if (closedAt > now || random.happens(8)) return [reported];
  // Both entries keep the same id and answers. The closing has its own author and time, and puts
  // its step in front of the history.
  return [
    reported,
    {
      ...reported,
      by: random.pick(supervisors).username,
      at: closedAt,
      _state: 'Closed',
      _action: 'Close',
      _result: 'Closed',
      _history: [{ state: 'Reported', action: 'Close' }, ...reported._history],
      measures: random.pick(measures),
    },
  ];
}
