import { FormDataClient } from '../resources/form-data-client';
import { project, signIn } from '../testing/local-platform';
import { Q } from './q';
import { Query } from './query';

const titles = [
  'plain',
  '',
  '((b)',
  '(',
  ')',
  ':-)',
  'a) & limit(1',
  'O\'Brien said "no" & left (twice)',
  'a) or (b',
  'x)),eq(title,plain',
  'Grüße, 100% = 50 + 50?',
  '😀 #1 / \\',
  'number:5',
  'true',
];

describe('queries select on the platform', () => {
  const run = crypto.randomUUID();
  let incidents: FormDataClient;

  beforeAll(async () => {
    const { client } = await signIn();
    incidents = new FormDataClient(client, { ...project, bucket: 'incidents' });
    await Promise.all(titles.map((title, rank) => incidents.save({ run, title, rank })));
  });

  const titlesOf = async (query: Query) =>
    (await incidents.query(query.eq('run', run))).map((record) => record['title']);

  it.each(titles)('the record titled %s, also inside other conditions', async (title) => {
    expect(await titlesOf(new Query().eq('title', title))).toEqual([title]);
    const either = Q.or(Q.and(Q.eq('title', title), Q.ge('rank', 0)), Q.eq('title', 'missing'));
    expect(await titlesOf(new Query().and(either, Q.not(Q.in('title', ['missing', 'gone']))))).toEqual([
      title,
    ]);
  });
});
