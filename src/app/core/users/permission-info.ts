/*
 * Turns a permission decision into what the forms take: the grant and its condition pass
 * unchanged, and either the readable or the editable fields become `fields`.
 */
import { FormPermissionInfo } from '@library/user-provisioning/user-form-provider';
import { GrantedInfo } from '../permissions/permission-checker';

/**
 * Either conversion makes of it a refusal whose `fields` is undefined.
 */
export const refused: GrantedInfo = { granted: false, fieldsPermissions: {} };

export function toReadInfo({ granted, condition, fieldsPermissions }: GrantedInfo): FormPermissionInfo {
  return { granted, condition, fields: fieldsPermissions.readFields };
}

export function toEditInfo({ granted, condition, fieldsPermissions }: GrantedInfo): FormPermissionInfo {
  return { granted, condition, fields: fieldsPermissions.fields };
}
