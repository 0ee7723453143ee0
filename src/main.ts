import { loadLate } from '@library/foundation/load-late';
import { bootstrap } from './app/start/bootstrap';

async function start(): Promise<void> {
  // These two came last: whoever has them has the others.
  const isComplete = 'any' in AbortSignal && 'canParse' in URL;
  if (!isComplete) await loadLate(() => import('@library/foundation/missing-functions'));
  await bootstrap();
}

// The start page has told those whose system is too old.
if (!document.getElementById('too-old')) void start();
