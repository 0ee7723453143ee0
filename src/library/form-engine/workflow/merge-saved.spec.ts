/*
 * Lays a live, a submitted and a saved record over each other and checks which answers of an
 * action group are dropped afterwards.
 */
import { FieldType } from '@sdk';
import { RuntimeDefinition } from '@library/data/runtime-definition';
import { mergeSaved } from './merge-saved';

it('After a save a form goes on with what it had and what came back, but no answer that its action left out', () => {
  const asked = [
    { type: FieldType.Text, identifier: 'remark' },
    { type: FieldType.Repeat, identifier: 'tools', fields: [{ type: FieldType.Text, identifier: 'site' }] },
  ];
  const definition = { fields: [{ type: FieldType.ActionGroup, fields: asked }] } as RuntimeDefinition;
  const live = { name: 'Ann', own: 1, reason: 'hidden by the action', remark: 'old', tools: [{ site: 'A' }] };
  const saved = { name: 'Anna', site: 'West', remark: 'old' };
  // `remark` goes although the platform sent it back, because the submitted record lacks that key.
  // `site` stays, as only the items of `tools` ask for it.
  expect(mergeSaved(live, { name: 'Ann', reason: undefined }, saved, definition)).toEqual({
    name: 'Anna',
    own: 1,
    site: 'West',
  });
  expect(mergeSaved(live, { reason: undefined, remark: 'new' }, null, definition)).toEqual({
    name: 'Ann',
    own: 1,
    remark: 'new',
  });
});
