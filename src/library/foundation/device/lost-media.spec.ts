/*
 * Runs the recovery of lost pictures and sounds against a local server that can be told to fail. A
 * test sets the fault first, adds the element, waits for its error and then ends the fault, so
 * that whatever loads afterwards was asked for again by the code under test.
 */
import { causeFault, connection, endFaults } from '@sdk/testing/local-platform';
import { followLostMedia } from './lost-media';
import { PageLife } from './page-life';

const address = '/assets/1';
const lose = (fault: object) => causeFault(address, { ...fault, times: 999 });

function add<Media extends HTMLElement & { src: string }>(media: Media): Media {
  document.body.append(media);
  onTestFinished(() => media.remove());
  // The browser would show once more what it has shown before.
  media.src = `${connection.baseUrl}${address}?${crypto.randomUUID()}`;
  return media;
}
const failureOf = (media: HTMLElement) =>
  new Promise((resolve) => media.addEventListener('error', resolve, { once: true }));

/** Silence: a header, and a byte for each of 8,000 moments of a second. */
function createSound(seconds: number): Blob {
  // The header is eleven words of 32 bits, two of which hold a pair of fields: format 1 and one
  // channel give 1 + 65536 = 65537. For 8 seconds, 64,000 bytes follow.
  const [rate, channels, format, bits] = [8000, 1, 1, 8];
  const numbers = [0x46464952, 36 + rate * seconds, 0x45564157, 0x20746d66, 16];
  const rest = [format | (channels << 16), rate, rate, 1 | (bits << 16), 0x61746164, rate * seconds];
  return new Blob([new Uint32Array([...numbers, ...rest]), new Uint8Array(rate * seconds).fill(128)]);
}

beforeEach(() => {
  const following = followLostMedia();
  // Stops the following before the faults end, so that no retry reaches into the next test.
  return async () => {
    following.unsubscribe();
    await endFaults();
  };
});

it('brings a picture that was asked for without a network', async () => {
  await lose({ drop: 'before' });
  const picture = add(new Image());
  await failureOf(picture);
  await endFaults();
  // Brings the retry at once; the timed one would wait for the whole pause.
  dispatchEvent(new Event('online'));
  await expect.poll(() => picture.naturalWidth).toBeGreaterThan(0);
});

it('lets a sound go on where it broke off', async () => {
  const sound = new Audio(URL.createObjectURL(createSound(8)));
  document.body.append(sound);
  onTestFinished(() => sound.remove());
  await expect.poll(() => sound.readyState).toBe(sound.HAVE_ENOUGH_DATA);
  sound.currentTime = 5;
  // The sound is intact; a pretended error makes it count as lost. The handler runs within the
  // dispatch, so the pretence can end right after it.
  const error = vi.spyOn(sound, 'error', 'get').mockReturnValue({} as MediaError);
  dispatchEvent(new Event('online'));
  error.mockRestore();
  await expect.poll(() => sound.readyState).toBe(sound.HAVE_ENOUGH_DATA);
  expect(sound.currentTime).toBe(5);
});

describe('on a device that believes to be online', () => {
  const { pause } = PageLife;
  beforeEach(() => {
    // Read anew at each use, so it shortens both the first retry and the looks at the host.
    PageLife.pause = 40;
    return () => (PageLife.pause = pause);
  });

  it('brings a picture when its host answers again', async () => {
    await lose({ drop: 'before' });
    const picture = add(new Image());
    for (let tries = 0; tries < 2; tries++) await failureOf(picture);
    // The first look has to fail while the fault lasts, since a host that answers at once is not
    // reported.
    await new Promise((resolve) => setTimeout(resolve, 200));
    await endFaults();
    await expect.poll(() => picture.naturalWidth).toBeGreaterThan(0);
  });

  it('asks no more for a picture that is refused', async () => {
    await lose({ status: 404 });
    const picture = add(new Image());
    for (let tries = 0; tries < 2; tries++) await failureOf(picture);
    const again = vi.fn();
    picture.addEventListener('error', again);
    // Ten pauses long. A 404 is an answer too, so the first look ends the waiting without a retry.
    await new Promise((resolve) => setTimeout(resolve, 400));
    expect(again).not.toHaveBeenCalled();
  });
});
