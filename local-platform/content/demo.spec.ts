/*
 * Checks that the demo content agrees with itself: documents pass the submission rules, the
 * generated past is repeatable, names lead to definitions, and expressions parse. The last two are
 * registered once per project, over trees of fields and nodes that are flattened first.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { Script } from 'node:vm';
import type { Document } from '../documents.ts';
import { checkSubmission } from '../submission-rules.ts';
import { demo } from './demo.ts';
import { pastYear } from './harbour/past-year/past-year.ts';
import type { Field, Project, StructureNode } from './shapes.ts';

/**
 * Puts a field before its inner ones, at any depth, so containers are checked along with their
 * contents.
 */
const withInner = (fields: Field[]): Field[] =>
  fields.flatMap((field) => [field, ...withInner(field.fields ?? [])]);
const nodesOf = (node: StructureNode): StructureNode[] => [node, ...(node.children ?? []).flatMap(nodesOf)];

/**
 * The names that a reference may point to. Views and collections keep theirs in definition; claims
 * belong to the tenant, so their ids are known in every project.
 */
function identifiers(project: Project): string[] {
  const { forms, pages, tables, buckets, externalDataSources, views, collections } = project;
  const definitions = [...views, ...collections].map(({ definition }) => definition);
  const all = [forms, pages, tables, buckets, externalDataSources, definitions].flat();
  return [...all.map(({ identifier }) => identifier), ...demo.claims.map(({ id }) => id)];
}

const buckets = demo.projects.flatMap((project) =>
  project.buckets.map(({ identifier }) => ({ project, bucket: identifier })),
);

test('the documents are such as the forms produce', () => {
  for (const { project, bucket } of buckets) {
    // Some of each kind are among one in sixteen.
    const past = pastYear(project.id, bucket).filter(({ id }) => id.endsWith('0'));
    const own = project.documents.filter((document) => document.bucket === bucket);
    const hasFile = (id: string) => Boolean(project.files?.some((file) => file.id === id));
    // Starts empty for each bucket and fills in order, past documents first. A second document
    // with the same id is therefore checked as a change to the earlier one.
    const stored = new Map<string, Document>();
    for (const { by, bucket: _bucket, at: _at, ...document } of [...past, ...own]) {
      const user = demo.users.find(({ username }) => username === by)!;
      checkSubmission({ project, bucket, user, hasFile }, document, stored.get(document.id));
      stored.set(document.id, document as unknown as Document);
    }
  }
});

test('two years of work end today, and are the same each time', () => {
  const now = new Date('2024-02-29T10:00:00Z');
  const [first, second] = [1, 2].map(() => pastYear('harbour', 'incidents', now));
  assert.deepEqual(first, second);
  // Ages in days, oldest first: 86,400,000 milliseconds make a day. The newest must be less than a
  // day old and none may lie in the future, while the oldest is about 730 days back.
  const days = first.map(({ at }) => (Number(now) - Number(at)) / 86_400_000);
  assert.ok(days.at(-1)! >= 0 && days.at(-1)! < 1 && days[0] > 725 && days[0] < 735);
});

for (const project of demo.projects) {
  const known = identifiers(project);
  const fields = withInner(project.forms.flatMap((form) => form.fields));

  test(`${project.id}: what is named exists`, () => {
    // Custom nodes name screens of the application.
    const nodes = nodesOf(project.structure!).flatMap(({ type, definitionIdentifier = [] }) =>
      type === 'Custom' ? [] : definitionIdentifier,
    );
    // The string collection:people yields people, other strings yield nothing to look up, and an
    // object yields its id.
    const sources = fields.flatMap(({ dataSourceConfig: source }) =>
      typeof source === 'string' ? (/^collection:(\w+)/.exec(source)?.[1] ?? []) : (source?.id ?? []),
    );
    const buckets = project.forms.flatMap(({ bucket = [] }) => bucket);
    assert.deepEqual(
      [...nodes, ...sources, ...buckets].filter((identifier) => !known.includes(identifier)),
      [],
    );
  });

  test(`${project.id}: expressions can be read`, () => {
    // Script compiles the text without running it, so the names used inside need not exist. The
    // parentheses make it an expression, and an absent one becomes (undefined), which parses too.
    for (const { showIf, autofill, bindTo, validators = [], variations = [] } of fields) {
      const rules = validators.filter(({ type }) => type.endsWith('Expression')).map(({ value }) => value);
      const conditions = variations.map(({ condition }) => condition);
      for (const text of [showIf, autofill, bindTo, ...rules, ...conditions]) new Script(`(${text})`);
    }
  });
}
