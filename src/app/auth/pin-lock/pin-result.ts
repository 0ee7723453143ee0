/**
 * The answers with which a lock screen closes; PinCheck goes on from its reset only with Verified.
 */
export enum PinResult {
  Verified = 'Verified',
  NotVerified = 'NotVerified',
  Logout = 'Logout',
  Closed = 'Closed',
}
