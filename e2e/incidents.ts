import { expect } from '@playwright/test';
import { createHash } from 'node:crypto';
import { readFileSync } from 'node:fs';
import type { RunningPlatform } from '../local-platform/platform.ts';
import { photo } from './screens/forms.ts';

const digest = (bytes: Uint8Array) => createHash('sha256').update(bytes).digest('hex');

/** The submissions that the platform holds under a title. */
export const findIncidents = ({ state }: RunningPlatform, title: string) =>
  state.documents.list('harbour/incidents').filter((document) => document['title'] === title);

/** It is there once, with every answer and the very photo. */
export function expectWhole(platform: RunningPlatform, title: string): void {
  const found = findIncidents(platform, title);
  expect(found, `${title} is on the platform once`).toHaveLength(1);
  const [{ photos, ...incident }] = found;
  expect(incident).toMatchObject({
    severity: 'near-miss',
    signature: expect.stringMatching(/^data:image\/png;base64,.{1000}/),
    _state: 'Reported',
  });
  const files = (photos as { id: string }[]).map(({ id }) => platform.state.files.get(id));
  expect(files.map((file) => file && digest(file.bytes))).toEqual([digest(readFileSync(photo))]);
}
