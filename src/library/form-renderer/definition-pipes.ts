import { Pipe, PipeTransform } from '@angular/core';
import { FieldTransition, FieldType } from '@sdk';
import { RoleFunctions } from '@library/foundation/forms/role-functions';

type Roles = string | string[] | null;
type Absent = null | undefined;

/** The transitions that lead on from a state. */
@Pipe({ name: 'actionFilter' })
export class ActionFilterPipe implements PipeTransform {
  transform(transitions: readonly FieldTransition[] | Absent, state?: string | null): FieldTransition[] {
    return (transitions ?? []).filter(({ source }) => source === state);
  }
}

/** The fields of a type that somebody with these roles may see. */
@Pipe({ name: 'fieldFilter' })
export class FieldFilterPipe implements PipeTransform {
  transform<Field extends { type: FieldType; roles?: Roles }>(
    fields: readonly Field[] | Absent,
    type?: FieldType | null,
    roles?: Roles,
  ): readonly Field[] {
    if (!fields || !type || !roles) return fields ?? [];
    return fields.filter(
      (field) => field.type === type && RoleFunctions.areRolesMatching(roles, field.roles ?? undefined),
    );
  }
}
