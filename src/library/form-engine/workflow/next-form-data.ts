import { FormData, UserContext } from '@sdk';
import { FormFunctions } from '@library/foundation/forms/form-functions';
import { RuntimeTransition } from '@library/data/runtime-definition';

/** The record as it will be once the transition is stored; the given one stays as it is. */
export function createNextFormData(
  formData: FormData,
  transition: RuntimeTransition,
  user: UserContext | undefined,
): FormData {
  const next: FormData = JSON.parse(JSON.stringify(formData));
  const { action, target, result } = transition;
  return {
    ...next,
    _history: [{ state: next._state ?? '', action }, ...(next._history ?? [])],
    _action: action,
    _state: target,
    _result: result,
    _completedAt: FormFunctions.getUTCTime(),
    ...(user && { _lastModifiedBy: user.username, _createdBy: next._createdBy ?? user.username }),
  };
}
