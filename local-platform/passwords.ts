import type { User } from './content/shapes.ts';
import { refuse } from './http.ts';

export function checkPassword(user: User, password: unknown): asserts password is string {
  if (typeof password !== 'string' || password.length < 12 || password.length > 256) {
    refuse(400, 'A password has 12 to 256 characters', { code: 'PasswordTooShort' });
  }
  if (password === user.password) {
    refuse(400, 'The new password is the old one', { code: 'PasswordNotChanged' });
  }
}

/** Users who are signed in show that they are still themselves before they get a new password. */
export function checkOldPassword(user: User, oldPassword: unknown): void {
  if (oldPassword !== user.password) refuse(400, 'The old password is wrong', { code: 'InvalidPassword' });
}
