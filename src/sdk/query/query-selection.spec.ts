/*
 * Saves one record for each text and checks that a query for the text finds that record alone. A
 * random code marks the records of this run and narrows each query, so records from other runs
 * don't disturb the result.
 */
import { FormDataClient } from '../resources/form-data-client';
import { draftSample, project, signIn } from '../testing/local-platform';
import { Q } from './q';
import { Query } from './query';

/**
 * Brackets, separators and pieces of query syntax must count as plain text here, and "number:5"
 * must not turn into a number.
 */
const texts = [
  'plain',
  '',
  '((b)',
  '(',
  ')',
  ':-)',
  'a) & limit(1',
  'O\'Brien said "no" & left (twice)',
  'a) or (b',
  'x)),eq(text,plain',
  'Grüße, 100% = 50 + 50?',
  '😀 #1 / \\',
  'number:5',
  'true',
];

describe('queries select on the platform', () => {
  const run = crypto.randomUUID();
  let samples: FormDataClient;

  beforeAll(async () => {
    const { client } = await signIn();
    samples = new FormDataClient(client, { ...project, bucket: 'samples' });
    await Promise.all(
      texts.map((text, rank) => samples.save(draftSample({ code: run, text, quantity: rank }))),
    );
  });

  const textsOf = async (query: Query) =>
    (await samples.query(query.eq('code', run))).map((record) => record['text']);

  it.each(texts)('the record with the text %s, also inside other conditions', async (text) => {
    expect(await textsOf(new Query().eq('text', text))).toEqual([text]);
    const either = Q.or(Q.and(Q.eq('text', text), Q.ge('quantity', 0)), Q.eq('text', 'missing'));
    expect(await textsOf(new Query().and(either, Q.not(Q.in('text', ['missing', 'gone']))))).toEqual([text]);
  });
});
