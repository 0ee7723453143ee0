import { beforeAll } from 'vitest';
import { resetPlatform } from './local-platform';

// Spec files that share a page share its platform, too, and a press that one of them has not ended.
beforeAll(async () => {
  dispatchEvent(new Event('pointerup'));
  await resetPlatform();
});
