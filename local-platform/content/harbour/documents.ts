/*
 * Supplies a small fixed set of stored documents: five entries that make up four documents, since
 * one inspection appears as two revisions. The entries are built by spreading shared plain objects
 * and overriding what differs, so a key written after a spread wins over the inherited one. A
 * change to a shared object therefore reaches each entry that spreads it.
 */
import type { StoredDocument } from '../shapes.ts';
import { signature } from './signature.ts';

const pierA = {
  id: 'pier-a',
  label: 'Pier A',
  path: [
    { id: 'quay', label: 'North Quay' },
    { id: 'pier-a', label: 'Pier A' },
  ],
};

const incidents: StoredDocument[] = [
  {
    bucket: 'incidents',
    by: 'inspector',
    id: '7a1f2c9e-51f4-4c55-9d0e-0c6f3b1d2a01',
    _definitionIdentifier: 'incident-report',
    _definitionVersion: 1,
    _state: 'Reported',
    _action: 'Report',
    _history: [{ state: 'Start', action: 'Report' }],
    title: 'Crane hook swung over the path',
    happenedAt: '2024-03-01T10:15:00',
    severity: 'near-miss',
    place: pierA,
    signature,
  },
];

const deck = { _id: 1, _display: 'Bridge deck', code: 'HB-01' };
const tower = { _id: 3, _display: 'West tower', code: 'HB-03' };

/**
 * The draft entry spreads this object rather than the submitted one, so it has no workers, helmets
 * or remark.
 */
const inspection = {
  bucket: 'inspections',
  by: 'inspector',
  _definitionIdentifier: 'site-inspection',
  _definitionVersion: 2,
  inspectedBy: 'Ivo Ilić',
  access: 'good',
  scaffolds: 'fair',
  hazardFound: false,
};

/**
 * The approved entry spreads this and keeps the id, which makes it a second revision; the tower
 * inspection must set its own id or it would become one too. Histories run newest first: Approve
 * goes in front of the inherited Submit. The tower entry sets remark to null because the spread
 * would otherwise bring along the remark about the stairs.
 */
const submitted = {
  ...inspection,
  id: '7a1f2c9e-51f4-4c55-9d0e-0c6f3b1d2b01',
  _state: 'Submitted',
  _action: 'Submit',
  _history: [{ state: 'Start', action: 'Submit' }],
  site: deck,
  inspectedOn: '2024-02-27',
  workers: 12,
  helmets: 12,
  remark: 'The west stairs are slippery when it rains.',
};

/** Entries with the same id are the revisions of one document. */
export const documents: StoredDocument[] = [
  ...incidents,
  submitted,
  {
    ...submitted,
    by: 'supervisor',
    _state: 'Approved',
    _action: 'Approve',
    _result: 'Approved',
    _history: [{ state: 'Submitted', action: 'Approve' }, ...submitted._history],
    overall: 'good',
  },
  {
    ...submitted,
    id: '7a1f2c9e-51f4-4c55-9d0e-0c6f3b1d2b02',
    site: tower,
    inspectedOn: '2024-03-05',
    hazardFound: true,
    hazardDescription: 'A plank is missing on the third level.',
    hazardReference: { type: 'Form', id: 'incident-report', label: 'If somebody gets hurt' },
    defects: [
      {
        _id: '7a1f2c9e-51f4-4c55-9d0e-0c6f3b1d2c01',
        defectKind: 'Plank on the third level',
        severity: 'now',
      },
      {
        _id: '7a1f2c9e-51f4-4c55-9d0e-0c6f3b1d2c02',
        defectKind: 'Lamp at the west stairs',
        severity: 'week',
        defectRemark: 'Flickers.',
      },
    ],
    remark: null,
  },
  {
    ...inspection,
    id: '7a1f2c9e-51f4-4c55-9d0e-0c6f3b1d2b03',
    _state: 'Draft',
    _action: 'Save',
    _history: [{ state: 'Start', action: 'Save' }],
    site: tower,
    inspectedOn: '2024-03-06',
  },
];
