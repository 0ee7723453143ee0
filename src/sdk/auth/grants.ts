/*
 * Describes the bodies and answers of token requests, and tells the kinds of sign-in body apart at
 * run time. Each guard checks the types of the fields it knows and, through `hasOnly`, refuses a
 * body with more keys than its kind can have.
 */
import { isDictionary, isOptionalType, isString, objectKeys } from '../guards';

export enum GrantType {
  RefreshToken = 'refresh_token',
  AuthorizationCode = 'authorization_code',
  MfaVirtual = 'mfa_virtual',
  Password = 'password',
}

/** Kinds of second factor that a sign-in can ask for. */
export enum MfaChallengeType {
  Virtual = 'Virtual',
}

export interface TokenResponse {
  access_token: string;
  refresh_token?: string;
  /** Seconds. */
  expires_in: number;
  mfa_challenge?: MfaChallengeType;
}

export interface OAuthWithPassword {
  username: string;
  password: string;
}

/**
 * `provider_id` names the identity provider that issued the code.
 */
export interface OAuthWithCode {
  code: string;
  redirect_uri?: string;
  provider_id?: string;
}

export interface OAuthWithVirtualMfa {
  mfa_token: string;
}

export interface OAuthWithRefreshToken {
  refresh_token: string;
}

export function isOAuthWithPassword(value: unknown): value is OAuthWithPassword {
  return hasOnly(value, 2) && isString(value['username']) && isString(value['password']);
}

export function isOAuthWithCode(value: unknown): value is OAuthWithCode {
  return (
    hasOnly(value, 3) &&
    isString(value['code']) &&
    isOptionalType(value['redirect_uri'], isString) &&
    isOptionalType(value['provider_id'], isString)
  );
}

export function isOAuthWithRefreshToken(value: unknown): value is OAuthWithRefreshToken {
  return hasOnly(value, 1) && isString(value['refresh_token']);
}

export function isOAuthWithVirtualMfa(value: unknown): value is OAuthWithVirtualMfa {
  return hasOnly(value, 1) && isString(value['mfa_token']);
}

/**
 * Sets only an upper limit; that the required keys are there is for the guards to check. A
 * username and password with a `code` beside them make three keys, over the limit of two, and so
 * are no password sign-in.
 */
function hasOnly(value: unknown, maxKeys: number): value is Record<string, unknown> {
  return isDictionary(value) && objectKeys(value).length <= maxKeys;
}
