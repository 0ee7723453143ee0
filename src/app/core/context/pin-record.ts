import { isDictionary } from '@sdk';

/** How one user of one tenant unlocks the application. */
export interface PinRecord {
  /** The SHA-256 digest of the digits, in hexadecimal. */
  pin: string;
  /** Stored records spell it so. */
  tenent: string;
  userId: string;
  /** Whether a fingerprint or a face unlocks too. */
  fingerprint: boolean;
  /** Milliseconds without input before the lock returns. */
  timeout: number;
}

export const isPinRecord = (stored: unknown): stored is PinRecord =>
  isDictionary(stored) && ['pin', 'tenent', 'userId'].every((name) => typeof stored[name] === 'string');
