import { scriptsGivenUp } from '@app/core/errors/lost-scripts';
import { startAnew } from '@app/core/restart/restart';
import { loadLate } from '@library/foundation/load-late';
import { bootstrap } from './app/start/bootstrap';

async function start(): Promise<void> {
  // These two came last: whoever has them has the others.
  const isComplete = 'any' in AbortSignal && 'canParse' in URL;
  if (!isComplete) {
    const help = scriptsGivenUp.subscribe(() => startAnew(window));
    await loadLate(() => import('@library/foundation/missing-functions'));
    help.unsubscribe();
  }
  await bootstrap();
}

// The start page has told those whose system is too old.
if (!document.getElementById('too-old')) void start();
