import { causeFault, connection } from '@sdk/testing/local-platform';
import { followLostMedia } from './lost-media';
import { PageLife } from './page-life';

const address = '/assets/1';
const mendNetwork = () => fetch(`${connection.baseUrl}/_local/faults`, { method: 'DELETE' });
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

beforeEach(() => {
  const following = followLostMedia();
  return async () => {
    following.unsubscribe();
    await mendNetwork();
  };
});

it('brings a picture that was asked for without a network', async () => {
  await lose({ drop: 'before' });
  const picture = add(new Image());
  await failureOf(picture);
  await mendNetwork();
  dispatchEvent(new Event('online'));
  await expect.poll(() => picture.naturalWidth).toBeGreaterThan(0);
});

it('lets a sound go on where it broke off', async () => {
  await lose({ drop: 'before' });
  const sound = add(new Audio());
  await failureOf(sound);
  sound.currentTime = 5;
  dispatchEvent(new Event('online'));
  expect(sound.error).toBeNull();
  expect(sound.currentTime).toBe(5);
});

describe('on a device that believes to be online', () => {
  const { pause } = PageLife;
  beforeEach(() => {
    PageLife.pause = 40;
    return () => (PageLife.pause = pause);
  });

  it('brings a picture when its host answers again', async () => {
    await lose({ drop: 'before' });
    const picture = add(new Image());
    for (let tries = 0; tries < 2; tries++) await failureOf(picture);
    await new Promise((resolve) => setTimeout(resolve, 200));
    await mendNetwork();
    await expect.poll(() => picture.naturalWidth).toBeGreaterThan(0);
  });

  it('asks no more for a picture that is refused', async () => {
    await lose({ status: 404 });
    const picture = add(new Image());
    for (let tries = 0; tries < 2; tries++) await failureOf(picture);
    const again = vi.fn();
    picture.addEventListener('error', again);
    await new Promise((resolve) => setTimeout(resolve, 400));
    expect(again).not.toHaveBeenCalled();
  });
});
