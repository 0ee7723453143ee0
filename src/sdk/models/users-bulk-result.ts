import type { UserInfo } from './user-info';

export interface UsersBulkResult {
  successCount: number;
  errors: UsersBulkError[];
}

export interface UsersBulkError {
  /** The entry's place in the list, or its row in the file, from 0. */
  index: number;
  errorMessage: string;
  /** The entry itself, under the name of what was asked for. */
  user?: Partial<UserInfo>;
  invitation?: Partial<UserInfo>;
}
