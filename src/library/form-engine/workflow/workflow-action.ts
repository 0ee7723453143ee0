import { RuntimeField, RuntimeTransition } from '@library/data/runtime-definition';

/** What the user may do with the record. */
export interface WorkflowAction {
  transition: RuntimeTransition;
  /** The fields that the action asks for. */
  actionGroup?: RuntimeField;
}

/** Sections that offer the same way to the same state share one action; the last that asks for answers decides. */
export function mergeActions(actions: readonly WorkflowAction[]): WorkflowAction[] {
  const merged: WorkflowAction[] = [];
  for (const action of actions) {
    const index = merged.findIndex(({ transition }) => leadsAlike(transition, action.transition));
    if (index < 0) merged.push(action);
    else if (action.actionGroup) merged[index] = action;
  }
  return merged;
}

const leadsAlike = (a: RuntimeTransition, b: RuntimeTransition) =>
  a.action === b.action && a.target === b.target;
