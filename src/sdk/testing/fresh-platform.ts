import { beforeAll } from 'vitest';
import { resetPlatform } from './local-platform';

// Spec files that share a page share its platform, too, and what one of them has not ended: a press, or an absence.
beforeAll(async () => {
  dispatchEvent(new Event('pointerup'));
  dispatchEvent(new Event('pageshow'));
  await resetPlatform();
});
