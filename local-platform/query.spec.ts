/*
 * Runs query texts through parseQuery and select together, on three small records, and compares
 * which records come back. One table holds texts with the ids they select, a second list holds
 * texts that must be refused with status 400. Each entry becomes a test of its own, so a new case
 * needs just one more line.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { parseQuery } from './query.ts';
import { select } from './selection.ts';

const records = [
  { id: 'a', name: "O'Brien", count: 2, tags: ['x', 'y'], unit: { id: 'berth' }, date: '2024-03-01' },
  { id: 'b', name: 'Zoë (2) 🚧', count: 10, tags: ['xy'], owner: { _id: 7, _display: 'Ann' } },
  { id: 'c', name: 'a) & b', count: 3, tags: [], done: true, unit: { id: 'yard' }, date: '2024-05-01' },
];
/**
 * Only 'berth' has ancestors here, which is why descs(unit.id,quay) finds record a but not c,
 * whose unit is 'yard'.
 */
const ancestorsOf = (unit: string) => (unit === 'berth' ? ['pier', 'quay'] : []);
/**
 * Joins the ids in the order of the result, so 'ca' checks the sorting as well as the choice.
 */
const find = (text: string) =>
  select(records, parseQuery(text), ancestorsOf)
    .map(({ id }) => id)
    .join('');

const cases: Record<string, string> = {
  '': 'abc',
  'eq(name,O%27Brien)': 'a',
  'eq(name,Zo%C3%AB%20(2)%20%F0%9F%9A%A7)': 'b',
  // Brackets stand as they are, also where they do not match.
  'eq(name,a)%20%26%20b)': 'c',
  'or(eq(name,a)%20%26%20b),eq(count,number:2))': 'ac',
  'not(or(eq(name,Zo%C3%AB%20(2)%20%F0%9F%9A%A7),and(eq(done,bool:true),gt(count,number:2))))': 'a',
  'in(id,(a,c))&ne(count,number:3)': 'a',
  'in(id,())': '',
  'eq(owner._id,number:7)': 'b',
  'eq(owner,7)': 'b',
  'contains(tags,(x))': 'a',
  'contains(name,bri)': 'a',
  'has(unit)': 'ac',
  'hasnt(unit.id)': 'b',
  'descs(unit.id,quay)': 'a',
  'ge(date,2024-03-01)&le(date,2024-04-30)': 'a',
  'lt(count,number:10)&sort(-count)': 'ca',
  'sort(+count)&limit(2,1)': 'cb',
  'q(zo%C3%AB*)': 'b',
  'eq(constructor.name,Object)': '',
};

for (const [text, expected] of Object.entries(cases)) {
  test(`"${text}" selects "${expected}"`, () => assert.equal(find(text), expected));
}

test('include leaves the named members and the id', () => {
  assert.deepEqual(select(records, parseQuery('include(count)&limit(1,0)'), ancestorsOf), [
    { id: 'a', count: 2 },
  ]);
});

// Each text breaks another rule, such as a missing bracket, an unknown operator, a sort without
// its sign or a "not" with two conditions.
for (const text of [
  'eq(name',
  'like(name,a)',
  'eq(name)',
  'limit(-1,0)',
  'sort(name)',
  'not(eq(a,1),eq(b,2))',
  'eq(a,%ZZ)',
  'status=Open',
]) {
  test(`"${text}" is refused`, () => assert.throws(() => parseQuery(text), { status: 400 }));
}
