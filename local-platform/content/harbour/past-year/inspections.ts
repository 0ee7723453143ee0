/*
 * Invents one inspection at a time and, where a review has taken place, adds its outcome as a
 * second revision. The answers are drawn once and copied into the review, so both revisions agree
 * on them. A review either approves the inspection or returns it as a draft.
 */
import type { StoredDocument } from '../../shapes.ts';
import { sites } from '../sites.ts';
import { inspectors, supervisors } from './people.ts';
import type { Random } from './random.ts';
import { later, toWallClock, workingTime } from './working-time.ts';

/**
 * Repeats weight the pick: three of six are good, two fair, one poor.
 */
const ratings = ['good', 'good', 'good', 'fair', 'fair', 'poor'];
const hazards = [
  'A plank is missing on the third level.',
  'The rail ends before the stairs do.',
  'Oil on the path.',
];
const defects = ['Rail', 'Lamp', 'Plank', 'Step', 'Sign', 'Net'];
const remarks = [
  'Windy; the upper levels were closed.',
  'The crew has been told.',
  'See the photos of last week.',
];

/**
 * Relies on toWallClock putting the date in the first ten characters: '2024-03-01T10:15:00'
 * becomes '2024-03-01'.
 */
const toDate = (time: Date) => toWallClock(time).slice(0, 10);

function createDefect(random: Random): object {
  const severity = random.pick(['now', 'week', 'week', 'later', 'later']);
  return {
    _id: random.id(),
    defectKind: `${random.pick(defects)} on level ${1 + random.below(6)}`,
    severity,
  };
}

function createAnswers(random: Random): object {
  const site = random.pick(sites.items);
  const workers = 3 + random.below(40);
  // Drawn ahead of the object because two keys depend on it: hazardDescription may appear only
  // when hazardFound is true.
  const hazardFound = random.happens(12);
  // Optional answers are spread in, so an answer that was not drawn has no key. Helmets are
  // derived from workers and never exceed them: 12 workers with a draw of 2 give 10 helmets.
  return {
    site: { _id: site.id, _display: site['name'], code: site['code'] },
    access: random.pick(ratings),
    scaffolds: random.pick(ratings),
    ...(random.happens(60) && { waste: random.pick(ratings) }),
    hazardFound,
    ...(hazardFound && { hazardDescription: random.pick(hazards) }),
    ...(random.happens(40) && {
      defects: Array.from({ length: 1 + random.below(3) }, () => createDefect(random)),
    }),
    workers,
    helmets: workers - (random.happens(20) ? random.below(3) : 0),
    ...(random.happens(30) && { remark: random.pick(remarks) }),
  };
}

/** A report, and in most cases what its review has come to. */
export function createInspection(random: Random, now: Date): StoredDocument[] {
  const at = workingTime(random, now);
  const { username, firstName, lastName } = random.pick(inspectors);
  const isDraft = random.happens(3);
  // isDraft sets the state, the action and the history together, so the three cannot disagree.
  // Filtering the names before joining avoids a stray space when one of them is missing.
  const submitted = {
    bucket: 'inspections',
    by: username,
    at,
    id: random.id(),
    _definitionIdentifier: 'site-inspection',
    _definitionVersion: 2,
    _state: isDraft ? 'Draft' : 'Submitted',
    _action: isDraft ? 'Save' : 'Submit',
    _history: [{ state: 'Start', action: isDraft ? 'Save' : 'Submit' }],
    inspectedOn: toDate(at),
    inspectedBy: [firstName, lastName].filter(Boolean).join(' '),
    ...createAnswers(random),
  };
  const reviewedAt = later(at, 2 + random.below(120));
  // Drafts are never reviewed, and a review that would lie ahead of now has not happened yet; both
  // leave a single revision.
  if (isDraft || reviewedAt > now || random.happens(5)) return [submitted];

  // Keeps the id and answers of the submission, replacing only who acted and when; state, action
  // and history follow below.
  const review = { ...submitted, by: random.pick(supervisors).username, at: reviewedAt };
  const overall = random.pick(ratings);
  const isReturned = random.happens(4);
  // A returned inspection goes back to Draft with a reason and no overall rating. An approved one
  // gets the rating, and a poor rating also sets followUp, counted from the review and not from
  // the inspection. Either way the new step goes in front of the earlier history, as in Approve
  // before Submit.
  return [
    submitted,
    isReturned
      ? {
          ...review,
          _state: 'Draft',
          _action: 'Return',
          _history: [{ state: 'Submitted', action: 'Return' }, ...submitted._history],
          returnReason: 'Which level was it?',
        }
      : {
          ...review,
          _state: 'Approved',
          _action: 'Approve',
          _result: 'Approved',
          _history: [{ state: 'Submitted', action: 'Approve' }, ...submitted._history],
          overall,
          ...(overall === 'poor' && { followUp: toDate(later(reviewedAt, 24 * 14)) }),
        },
  ];
}
