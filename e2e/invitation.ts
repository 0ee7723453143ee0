import type { RunningPlatform } from '../local-platform/platform.ts';

/** E-mails the invited demo user again; gives the address in the link. */
export function invite({ state }: RunningPlatform): string {
  state.mailLink(state.user('invitation_7d1c')!, 'complete-registration', 'You are invited');
  const { pathname, search } = new URL(state.mails.at(-1)!.link);
  return pathname + search;
}
