import { effect, inject, untracked } from '@angular/core';
import { APIPath, Client, judgeFailure } from '@sdk';
import { PageLife } from './page-life';

/** Asks anew for what the platform could not be asked for, as soon as it may answer. A refusal stays. */
export function askAgain(failure: () => unknown, ask: () => void): void {
  const platform = inject(Client, { optional: true });
  effect((onCleanup) => {
    const reason = failure();
    if (!reason || judgeFailure(reason) !== 'out of reach') return;
    const address = platform?.buildUrl(APIPath.Me) ?? location.origin;
    const waiting = PageLife.mayAnswer(address).subscribe(() => untracked(ask));
    onCleanup(() => waiting.unsubscribe());
  });
}
