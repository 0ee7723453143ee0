import { refuse } from './http.ts';

export function checkPassword(password: unknown): asserts password is string {
  if (typeof password !== 'string' || password.length < 12 || password.length > 255) {
    refuse(400, 'A password has 12 to 255 characters', { code: 'PasswordTooShort' });
  }
}
