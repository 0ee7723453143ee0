/*
 * Checks when a message from the service worker reloads the page. Each case acts on the real
 * document, sends the message through a bare EventTarget, hands over isWorking and counts the
 * calls of a mocked reload.
 */
import { SystemPrompts } from '@library/foundation/device/system-prompts';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { followSettings } from './follow-settings';

const type = () => document.body.dispatchEvent(new InputEvent('input', { bubbles: true }));

function takePhoto(): void {
  const chooser = Object.assign(document.createElement('input'), { type: 'file' });
  // Keeps the browser from opening its file dialog, while the click itself still travels up to the
  // document.
  chooser.addEventListener('click', (event) => event.preventDefault());
  document.body.append(chooser);
  chooser.click();
  chooser.remove();
}

/**
 * The promise never settles, so the prompt stays open for the rest of the case.
 */
const askForFace = () => void SystemPrompts.during(() => new Promise(() => undefined));

it.each([
  ['counts at once', { act: () => document.body.click(), isWorking: false }, 1],
  ['waits for the next start once somebody has typed', { act: type, isWorking: false }, 0],
  ['waits for the next start once somebody takes a photo', { act: takePhoto, isWorking: false }, 0],
  ['waits for the next start once the system asks somebody', { act: askForFace, isWorking: false }, 0],
  ['waits for the next start while something is not saved', { act: () => undefined, isWorking: true }, 0],
])('what a deployment has changed %s', async (_, { act, isWorking }, starts) => {
  const serviceWorker = new EventTarget();
  const reload = vi.fn();
  const startAnewUnless = followSettings({
    document,
    location: { reload },
    navigator: { serviceWorker },
  } as unknown as WindowWrapper);
  act();
  // Before the application stands.
  serviceWorker.dispatchEvent(new MessageEvent('message'));
  startAnewUnless(() => isWorking);
  // A reload follows in a microtask, not within the dispatch. Counted without waiting, it would be
  // 0 even where 1 is expected.
  await Promise.resolve();
  await Promise.resolve();
  expect(reload).toHaveBeenCalledTimes(starts);
});
