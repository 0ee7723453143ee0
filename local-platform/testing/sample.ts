import type { Document } from '../documents.ts';

/** The form "All kinds of answers", kept for later: with these answers, over those that are stored. */
export function sample(answers: object, stored: Partial<Document> = {}): Record<string, unknown> {
  const { _state: state = 'Start', _history: past = [] } = stored;
  return {
    ...stored,
    ...answers,
    _definitionIdentifier: 'every-field',
    _definitionVersion: 1,
    _state: 'Sent',
    _action: 'Keep',
    _history: [{ state, action: 'Keep' }, ...(past as object[])],
  };
}
