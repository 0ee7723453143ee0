import { UserInfo } from '@sdk';

/** A user who is not stored yet. Its password must reach neither a log nor the storage. */
export type NewUser = Omit<Partial<UserInfo>, 'id'> & { password?: string };
