/*
 * Supplies the incident data that specs submit: a complete reported record, the changes that close
 * it, and a file to attach. Passing `closing` to createIncident gives a closed incident under a
 * new id.
 */
import { FormData, generateUUID } from '@sdk';

/** As the form submits it; the platform refuses anything less. */
export function createIncident(answers: Partial<FormData> = {}): FormData & { id: string } {
  // The answers come last and replace whole members: a given `_history` is not merged with the one
  // here.
  return {
    id: generateUUID(),
    title: 'Loose plank',
    happenedAt: '2026-07-01T08:30:00',
    severity: 'near-miss',
    signature: 'data:image/png;base64,AAAA',
    _definitionIdentifier: 'incident-report',
    _definitionVersion: 1,
    _openedAt: '2026-07-01T08:31:00.000+00:00',
    _completedAt: '2026-07-01T08:32:00.000+00:00',
    _state: 'Reported',
    _action: 'Report',
    _history: [{ state: 'Start', action: 'Report' }],
    ...answers,
  };
}

/** What a supervisor adds to a reported incident. */
export const closing: Partial<FormData> = {
  measures: 'Nailed',
  _state: 'Closed',
  _action: 'Close',
  _history: [
    { state: 'Reported', action: 'Close' },
    { state: 'Start', action: 'Report' },
  ],
};

/**
 * The fixed lastModified makes files of equal arguments alike.
 */
export const createPhoto = (name = 'plank.png', size = 1000) =>
  new File([new Uint8Array(size).fill(7)], name, { type: 'image/png', lastModified: 5 });
