import { AstNode, NodeType, PermissionAction, QueryOperators, UserPermission } from '@sdk';
import { loadOnce } from '@library/foundation/load-late';
import type { ConditionEvaluator } from './condition-evaluator';
import { withoutUnknown } from './without-unknown';
import {
  FieldsPermissions,
  isFieldGranted,
  mapToUserPermissionInfo,
  mergePermissionsFields,
} from './user-permission-info';

export interface GrantedInfo {
  granted: boolean;
  /** What restricts the grant; absent when something grants without restriction. */
  condition?: AstNode;
  fieldsPermissions: FieldsPermissions;
}

export interface PermissionOptions {
  /** The caller restricts its own query by the condition in the answer. */
  skipCondition?: boolean;
  /** The record on which conditions are tested, and what they read through "$". */
  target?: object;
  context?: Record<string, unknown>;
  field?: string;
  /** Whether the caller may know a field of the record, by the name that conditions give it. */
  isKnown?: (name: string) => boolean;
}

/** Answers questions from one list of permissions. It is asked very often: all that can be prepared is. */
export class PermissionChecker {
  readonly permissions;

  constructor(
    permissions: readonly UserPermission[],
    private readonly conditions: () => Pick<ConditionEvaluator, 'isMet'>,
  ) {
    this.permissions = permissions.map(mapToUserPermissionInfo);
  }

  check(path: readonly string[], action: PermissionAction, options: PermissionOptions): GrantedInfo {
    const { skipCondition, target, context, field, isKnown } = options;
    const joined = path.join('/');
    void warnAboutUnknown(path, action);
    const grants = this.permissions.flatMap((permission) => {
      if (!permission.pathRegEx.test(joined)) return [];
      const grant = permission.actions.find(({ name }) => name === action);
      if (!grant || (field !== undefined && !isFieldGranted(field, action, permission))) return [];
      const condition = isKnown ? withoutUnknown(grant.condition, isKnown) : grant.condition;
      const isMet = skipCondition || this.conditions().isMet(condition, target, context);
      return isMet ? [{ permission, condition: grant.condition }] : [];
    });
    return {
      granted: grants.length > 0,
      condition: joinConditions(grants.map(({ condition }) => condition)),
      fieldsPermissions: mergePermissionsFields(grants.map(({ permission }) => permission)),
    };
  }
}

/** Each of several grants is enough. */
function joinConditions(conditions: (AstNode | undefined)[]): AstNode | undefined {
  const all = conditions.filter((condition) => !!condition);
  if (all.length < conditions.length) return undefined;
  return all.length > 1 ? { type: NodeType.Combinator, op: QueryOperators.Or, args: all } : all[0];
}

/** Only developers need the tree: nobody who signs in waits for it. */
const loadResources = loadOnce(() => import('./permission-resource-tree'));

async function warnAboutUnknown(path: readonly string[], action: PermissionAction): Promise<void> {
  const resources = await loadResources().catch(() => undefined);
  if (!resources) return;
  const { PermissionResourceTree, lookupResource } = resources;
  const resource = lookupResource(PermissionResourceTree, path);
  if (!resource) console.warn(`AuthService.checkPermissions path ${path.join('/')} not available`);
  if (!resource?.actions.some(({ name }) => name === action)) {
    console.warn(`AuthService.checkPermissions action ${action} not defined for path ${path.join('/')}`);
  }
}
