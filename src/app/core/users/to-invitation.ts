import { UserInfo } from '@sdk';

/** To the stored address, once more; whoever was to choose a name still may. */
export const toInvitation = ({ email, username, company, canChangeUsername = false }: UserInfo) => ({
  email,
  username,
  company,
  canChangeUsername,
});
