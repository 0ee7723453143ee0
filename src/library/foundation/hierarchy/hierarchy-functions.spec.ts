/*
 * Checks the helpers for units of a hierarchy on one small branch, Europe / Italy / Rome. The
 * cases cover showing a path, telling descendants, collecting ids from the shapes in which values
 * occur, and the two validators. The validators are run directly on a fresh `FormControl`, so
 * their result is the plain error object or null.
 */
import { FormControl } from '@angular/forms';
import { HierarchyFunctions } from './hierarchy-functions';

const { isDescendantOf, pathToDisplay, toHierarchyUnitsIds } = HierarchyFunctions;

const europe = { id: 'eu', label: 'Europe' };
const italy = { id: 'it', label: 'Italy' };
/**
 * The path runs from the top down to the unit itself, so its last step repeats Rome's own id.
 */
const rome = { id: 'rm', label: 'Rome', path: [europe, italy, { id: 'rm', label: 'Rome' }] };

describe('HierarchyFunctions', () => {
  it('shows a path whole or by its leaf', () => {
    expect(pathToDisplay(rome.path)).toBe('Europe / Italy / Rome');
    expect(pathToDisplay(rome.path, 'leaf')).toBe('Rome');
    expect(pathToDisplay([], 'leaf')).toBe('');
  });

  it('knows descendants', () => {
    expect(isDescendantOf(rome, 'it')).toBe(true);
    expect(isDescendantOf(rome, { id: 'fr' })).toBe(false);
    // Although Rome's id is in its own path, Rome counts as its own descendant only when
    // `excludeSelf` is false.
    expect([isDescendantOf(rome, 'rm'), isDescendantOf(rome, rome, false)]).toEqual([false, true]);
  });

  it.each([
    ['u1', ['u1']],
    [' ', null],
    [[], null],
    [rome, ['rm']],
    [
      [rome, 'u2 ', 5, null],
      ['rm', 'u2'],
    ],
    [
      [
        [europe, italy],
        [europe, rome.path[2]],
      ],
      ['it', 'rm'],
    ],
    [[[[europe, italy], [europe]]], ['it', 'eu']],
    [
      [europe, italy],
      ['eu', 'it'],
    ],
  ])('finds the unit ids in %j', (value, ids) => expect(toHierarchyUnitsIds(value)).toEqual(ids));

  it('makes validators for units that may not be chosen', () => {
    const errorOf = (value: unknown, units: string[]) =>
      HierarchyFunctions.getUnselectableUnitsValidator(units, 'no')(new FormControl(value));
    // 'xx' fails without being listed, because a bare text is not a unit.
    expect([errorOf(rome, ['rm']), errorOf('xx', ['rm'])]).toEqual([{ message: 'no' }, { message: 'no' }]);
    // Listing Italy does not forbid Rome below it. An empty value and an empty list of units both
    // pass.
    expect([errorOf(rome, ['it']), errorOf(null, ['rm']), errorOf(rome, [])]).toEqual([null, null, null]);
  });

  it('makes validators for the units below others', () => {
    const errorOf = (value: unknown, includeSelf: boolean) =>
      HierarchyFunctions.getDescendantsValidator(['fr', 'rm'], includeSelf, 'no')(new FormControl(value));
    // Rome is not below France, so only `includeSelf` can let it through.
    expect([errorOf(rome, false), errorOf(rome, true)]).toEqual([{ message: 'no' }, null]);
  });
});
