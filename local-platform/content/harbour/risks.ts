/*
 * Defines the form for assessing a risk and generates 48 filled-in records of it. The records are
 * computed from their index alone, so each run gives the same ones. Their keys, option values and
 * states repeat what the form declares, so both halves have to be changed together.
 */
import type { Definition, Field, StoredDocument } from '../shapes.ts';

/**
 * Identifiers count from '1' in the order of the names: 'Rare' is '1' and 'Almost certain' is '5'.
 * The records store these numbers as text, so reordering the names changes what they mean.
 */
const scale = (...names: string[]) => names.map((name, index) => ({ identifier: String(index + 1), name }));
const likelihoods = scale('Rare', 'Unlikely', 'Possible', 'Likely', 'Almost certain');
const consequences = scale('Slight', 'Minor', 'Serious', 'Major', 'Severe');
/**
 * The word is its own identifier here, so records store 'Safety' itself and a renamed option no
 * longer matches them.
 */
const named = (...names: string[]) => names.map((name) => ({ identifier: name, name }));

const choice = (identifier: string, label: string, options: Field['options']): Field => ({
  type: 'Choice',
  identifier,
  label,
  options,
  isRequired: true,
  width: 'Half',
});

export const riskAssessment: Definition = {
  identifier: 'risk-assessment',
  label: 'Risk assessment',
  version: 1,
  bucket: 'risk-assessment',
  fields: [
    {
      type: 'Section',
      identifier: 'risk',
      label: 'Risk',
      role: 'Inspector,Supervisor',
      transitions: [
        { source: 'Start', target: 'Open', action: 'Submit', actionLabel: 'Submit' },
        { source: 'Open', target: 'Closed', action: 'Close', actionLabel: 'Close' },
      ],
      fields: [
        { type: 'Text', identifier: 'riskTitle', label: 'Risk', isRequired: true },
        choice('riskEnterprise', 'Level', named('Enterprise', 'Group', 'Functional')),
        choice('riskCategory', 'Category', named('Safety', 'Environment', 'Money')),
        choice('riskType', 'Type', named('Fall', 'Water', 'Traffic', 'Tools')),
        choice('riskSource', 'Found by', named('Inspection', 'Incident', 'Workshop')),
        choice('likelihoodUnmitigated', 'Likelihood', likelihoods),
        choice('consequenceUnmitigated', 'Consequence', consequences),
        choice('likelihoodMitigated', 'Likelihood with measures', likelihoods),
        choice('consequenceMitigated', 'Consequence with measures', consequences),
      ],
    },
  ],
};

const titles = [
  'Fall from the bridge deck',
  'A boat hits the pier',
  'Wet ladders',
  'Trucks beside the path',
  'A rope breaks',
  'High water in the dock',
  'Sparks near the paint store',
  'Loose planks in the wind',
];
/**
 * Wraps round at the end of the list: index 9 of the eight titles gives the second one.
 */
const pick = <T>(items: readonly T[], index: number): T => items[index % items.length];

const submit = { state: 'Start', action: 'Submit' };
const open = { _state: 'Open', _action: 'Submit', _history: [submit] };
/**
 * The history runs from the newest step to the oldest, and each entry holds the state that the
 * action started from. The records share these arrays, so changing one in place would change the
 * others too.
 */
const closed = { _state: 'Closed', _action: 'Close', _history: [{ state: 'Open', action: 'Close' }, submit] };

/** Spread over the whole matrix; measures have moved them towards its harmless corner. */
export const risks: StoredDocument[] = Array.from({ length: 48 }, (_, index) => {
  // In each run of five, the likelihood takes all five values, and the next run shifts the
  // consequence by one. So the first 25 records fill 25 different cells, and the rest start over.
  // Index 7 gives 49 % 5 = 4, likelihood 5, and 22 % 5 = 2, consequence 3; with measures they
  // become 3 and 2.
  const [likelihood, consequence] = [1 + ((index * 7) % 5), 1 + ((index * 3 + Math.floor(index / 5)) % 5)];
  // Adding 10 keeps the index at two digits, 10 to 57, and so the id at its full length; this
  // holds for up to 90 records. Each third record is closed, and as level, category and source
  // also repeat after three, all closed ones are 'Enterprise', 'Environment' and 'Workshop'.
  return {
    bucket: 'risk-assessment',
    by: 'inspector',
    id: `5e1f0000-0000-4000-8000-0000000000${String(index + 10)}`,
    _definitionIdentifier: 'risk-assessment',
    _definitionVersion: 1,
    ...(index % 3 ? open : closed),
    riskTitle: pick(titles, index),
    riskEnterprise: pick(['Enterprise', 'Group', 'Functional'], index),
    riskCategory: pick(['Safety', 'Environment', 'Money'], index + 1),
    riskType: pick(['Fall', 'Water', 'Traffic', 'Tools'], index),
    riskSource: pick(['Inspection', 'Incident', 'Workshop'], index + 2),
    likelihoodUnmitigated: String(likelihood),
    consequenceUnmitigated: String(consequence),
    likelihoodMitigated: String(Math.max(1, likelihood - 2)),
    consequenceMitigated: String(Math.max(1, consequence - 1)),
  };
});
