/*
 * Tests the checker together with the real condition evaluator, on one document path in project 7.
 * Small helpers build conditions and permissions, and each question goes to a new checker, so no
 * case sees the grants of another. The cases cover conditions on records, the restriction left to
 * the caller, fields the caller may not know, merged fields and the warnings for developers.
 */
import { TestBed } from '@angular/core/testing';
import { AstNode, NodeType, PermissionAction, QueryOperators, UserPermission } from '@sdk';
import { ConditionEvaluator } from './condition-evaluator';
import { PermissionChecker, PermissionOptions } from './permission-checker';

const { Add, Delete, Read, Update } = PermissionAction;

/**
 * Field on the left, value on the right: the first condition below reads as _state equal to
 * 'Open'.
 */
const compare = (op: QueryOperators, field: string, value: unknown): AstNode => ({
  type: NodeType.Operator,
  op,
  args: [
    { type: NodeType.Identifier, value: field },
    { type: NodeType.Value, value },
  ],
});

const isOpen = compare(QueryOperators.Equal, '_state', 'Open');
/**
 * The dotted name reaches into the nested object: 'pier' of the open record is in the list, 'yard'
 * of the closed one is not.
 */
const isNear = compare(QueryOperators.In, 'site.id', ['pier', 'quay']);

/**
 * Without a condition the grant is free; without fields it names none. The fields belong to the
 * whole permission, not to its action.
 */
const permission = (
  path: string,
  name: PermissionAction,
  condition?: AstNode,
  fields?: string[],
): UserPermission => ({
  path: path.split('/'),
  actions: [{ name, condition }],
  fields,
});

const document = ['projects', '7', 'buckets', 'incidents', 'docs', '1'];
const open = { _state: 'Open', site: { id: 'pier' } };
const closed = { _state: 'Closed', site: { id: 'yard' } };

function check(permissions: UserPermission[], action: PermissionAction, options: PermissionOptions = {}) {
  // The evaluator is handed over as a function, because the checker fetches it only when a
  // condition has to be tested.
  const checker = new PermissionChecker(permissions, () => TestBed.inject(ConditionEvaluator));
  return checker.check(document, action, options);
}

describe('PermissionChecker', () => {
  // Covers the document: "?" takes the 7, and "*" the rest with its slashes, incidents/docs/1.
  const all = 'projects/?/buckets/*';

  // A missing record refuses only where the condition yields an expression. One that yields none,
  // or whose evaluation ends in null or undefined, counts as met.
  it.each([
    ['an equal value', isOpen, open, true],
    ['another value', isOpen, closed, false],
    ['one of several values', isNear, open, true],
    ['none of several values', isNear, closed, false],
    ['a value that is not there', isNear, {}, false],
    ['no record', isOpen, undefined, false],
    ['a condition that says nothing', { type: NodeType.Expression, value: '$user' }, undefined, true],
    ['a condition that fails to evaluate', compare(QueryOperators.Equal, 'a b', 1), open, true],
  ])('tests conditions: %s', (_, condition, target, granted) => {
    vi.spyOn(console, 'warn').mockReturnValue();
    const info = check([permission(all, Update, condition)], Update, { target, context: {} });
    expect(info.granted).toBe(granted);
  });

  it('answers what restricts a grant: nothing as soon as one grant is free', () => {
    const restricted = [permission(all, Read, isOpen), permission('projects/7/*', Read, isNear)];
    // Conditions are not tested here but handed back, so no record is needed.
    const conditionOf = (permissions: UserPermission[]) =>
      check(permissions, Read, { skipCondition: true }).condition;
    // A single restriction comes back as the same node; from two on they are joined by "or", since
    // one grant is enough.
    expect(conditionOf(restricted.slice(0, 1))).toBe(isOpen);
    expect(conditionOf(restricted)).toMatchObject({ op: 'or', args: [isOpen, isNear] });
    const free = check([...restricted, permission(all, Read)], Read, { skipCondition: true });
    expect(free).toMatchObject({ granted: true, condition: undefined });
  });

  // Only site is hidden. Its comparison drops out of the "and", which leaves the state check that
  // the open record meets. The field state is known but missing from the record, so there the
  // "and" fails.
  it.each([
    ['a hidden field', compare(QueryOperators.Equal, 'site', 'b'), true],
    ['a field that is known', compare(QueryOperators.Equal, 'state', 'closed'), false],
  ])('grants what %s alone could refuse', (_, condition, granted) => {
    const both = (op: QueryOperators) => ({ type: NodeType.Combinator, op, args: [condition, isOpen] });
    const isKnown = (name: string) => name !== 'site';
    const options = { target: open, context: {}, isKnown };
    const may = (condition: AstNode) => check([permission(all, Update, condition)], Update, options).granted;
    expect(may(both(QueryOperators.And))).toBe(granted);
    expect(may(both(QueryOperators.Or))).toBe(true);
  });

  it('merges the fields of the grants that count', () => {
    const permissions = [
      permission(all, Update, undefined, ['name']),
      permission(all, Update, undefined, ['email']),
      permission(all, Add, undefined, ['phone']),
    ];
    // The grant for Add does not count for Update, so phone is missing. Asking for one field also
    // drops the grants that do not name it: email leaves one, phone leaves none.
    expect(check(permissions, Update).fieldsPermissions).toEqual({ fields: ['name', 'email'] });
    expect(check(permissions, Update, { field: 'email' }).fieldsPermissions).toEqual({ fields: ['email'] });
    expect(check(permissions, Update, { field: 'phone' }).granted).toBe(false);
  });

  it('tells developers about questions that make no sense, and answers them', async () => {
    const warn = vi.spyOn(console, 'warn').mockReturnValue();
    // The tree has Read and Update for a single document but no Delete. The permission grants it
    // all the same: the tree leads to a warning, not to a refusal.
    expect(check([permission(all, Delete)], Delete).granted).toBe(true);
    // The warning waits for the tree to load, so it comes after the answer.
    await expect
      .poll(() => warn)
      .toHaveBeenCalledExactlyOnceWith(
        'AuthService.checkPermissions action Delete not defined for path projects/7/buckets/incidents/docs/1',
      );
  });
});
