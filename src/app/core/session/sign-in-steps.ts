import { isBoolean, isDictionary, isOptionalType, isString, isValueOfStringEnumType } from '@sdk';

/** What a sign-in with one-time codes still lacks. */
export enum MfaStatus {
  MfaSetupRequired = 'MfaSetupRequired',
  MfaVerifyRequired = 'MfaVerifyRequired',
}

export const isMfaStatus = isValueOfStringEnumType(MfaStatus);

/** What one sign-in screen hands to the next in the address. */
export interface SignInParams {
  projectId?: string;
}

/** The navigation state that leads to the one-time codes. */
export interface MfaRouteState {
  mfaStatus: MfaStatus;
  rememberMe?: boolean;
  params?: SignInParams;
}

/** The navigation state that leads to a forced change of the password. */
export interface PasswordChangeRouteState {
  params?: SignInParams;
}

/**
 * The navigation info that goes with either state. The password that was typed must not stand in the state,
 * which browsers write into the history of the window.
 */
export interface SignInInfo {
  password?: string;
}

export function isMfaRouteState(value: unknown): value is MfaRouteState {
  return (
    isDictionary(value) &&
    isMfaStatus(value['mfaStatus']) &&
    isOptionalType(value['rememberMe'], isBoolean) &&
    isOptionalType(value['params'], isSignInParams)
  );
}

export function isPasswordChangeRouteState(value: unknown): value is PasswordChangeRouteState {
  return isDictionary(value) && isOptionalType(value['params'], isSignInParams);
}

function isSignInParams(value: unknown): value is SignInParams {
  return isDictionary(value) && isOptionalType(value['projectId'], isString);
}
