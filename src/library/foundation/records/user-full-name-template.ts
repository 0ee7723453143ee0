/*
 * Joins the placeholders of two user fields with one space.
 */
import { UserInfoField } from './user-info-field';

export const USER_FULL_NAME_TEMPLATE = `{{${UserInfoField.FirstName}}} {{${UserInfoField.LastName}}}`;
