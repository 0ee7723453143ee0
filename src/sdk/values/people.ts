/*
 * Describes a manager and a company as other data refers to them, and checks unknown values for
 * these shapes.
 */
import { isDictionary, isOptionalType, isString } from '../guards';

export interface Manager {
  id: string;
  username: string;
  firstName?: string;
  lastName?: string;
  email?: string;
  phone?: string;
}

export interface CompanyInfo {
  id: string;
  name: string;
}

export function isManager(value: unknown): value is Manager {
  // Id and username are required, though they may be empty; the other texts may be missing, but
  // not null.
  return (
    isDictionary(value) &&
    isString(value['id']) &&
    isString(value['username']) &&
    ['firstName', 'lastName', 'email', 'phone'].every((key) => isOptionalType(value[key], isString))
  );
}

export function isCompanyInfo(value: unknown): value is CompanyInfo {
  return isDictionary(value) && isString(value['id']) && isString(value['name']);
}
