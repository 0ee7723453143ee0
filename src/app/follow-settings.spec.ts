import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { followSettings } from './follow-settings';

it.each([
  ['counts at once', { hasTyped: false, isEdited: false }, 1],
  ['waits for the next start once somebody has typed', { hasTyped: true, isEdited: false }, 0],
  ['waits for the next start while something is not saved', { hasTyped: false, isEdited: true }, 0],
])('what a deployment has changed %s', async (_, { hasTyped, isEdited }, starts) => {
  const serviceWorker = new EventTarget();
  const reload = vi.fn();
  const startAnewUnless = followSettings({
    document,
    location: { reload },
    navigator: { serviceWorker },
  } as unknown as WindowWrapper);
  if (hasTyped) document.body.dispatchEvent(new InputEvent('input', { bubbles: true }));
  // Before the application stands.
  serviceWorker.dispatchEvent(new MessageEvent('message'));
  startAnewUnless(() => isEdited);
  await Promise.resolve();
  await Promise.resolve();
  expect(reload).toHaveBeenCalledTimes(starts);
});
