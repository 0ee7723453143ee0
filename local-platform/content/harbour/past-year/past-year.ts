import type { StoredDocument } from '../../shapes.ts';
import { createIncident } from './incidents.ts';
import { createInspection } from './inspections.ts';
import { Random } from './random.ts';

const makers = { incidents: createIncident, inspections: createInspection };

/** What would stand in a bucket of the harbour if people had worked with it for a year. */
export function pastYear(project: string, bucket: string, now = new Date()): StoredDocument[] {
  if (project !== 'harbour' || !Object.hasOwn(makers, bucket)) return [];
  const create = makers[bucket as keyof typeof makers];
  const random = new Random(bucket.length);
  const documents = Array.from({ length: 2500 }, () => create(random, now)).flat();
  return documents.sort((a, b) => Number(a.at) - Number(b.at));
}
