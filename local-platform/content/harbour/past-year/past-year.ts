import type { StoredDocument } from '../../shapes.ts';
import { createIncident } from './incidents.ts';
import { createInspection } from './inspections.ts';
import { Random } from './random.ts';

const makers = { incidents: createIncident, inspections: createInspection };
/** How many records each year has seen, the latest first. Whoever looks at incidents compares the years. */
const yearly = { incidents: [2500, 1900], inspections: [2500] };

const year = 365 * 86_400_000;

/** What would stand in a bucket of the harbour if people had worked with it until now. */
export function pastYear(project: string, bucket: string, now = new Date()): StoredDocument[] {
  if (project !== 'harbour' || !Object.hasOwn(makers, bucket)) return [];
  const kind = bucket as keyof typeof makers;
  const random = new Random(bucket.length);
  const documents = yearly[kind].flatMap((length, ago) => {
    const end = new Date(+now - ago * year);
    return Array.from({ length }, () => makers[kind](random, end)).flat();
  });
  return documents.sort((a, b) => Number(a.at) - Number(b.at));
}
