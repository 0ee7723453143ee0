import { connection } from '@sdk/testing/local-platform';
import { followLostMedia } from './lost-media';

it('brings a picture that was asked for without a network', async () => {
  const following = followLostMedia();
  onTestFinished(() => following.unsubscribe());
  const faults = `${connection.baseUrl}/_local/faults`;
  await fetch(faults, {
    method: 'POST',
    body: JSON.stringify({ path: '/assets/1', drop: 'before', times: 99 }),
  });
  const picture = document.body.appendChild(new Image());
  onTestFinished(() => picture.remove());
  const lost = new Promise((resolve) => picture.addEventListener('error', resolve, { once: true }));
  picture.src = `${connection.baseUrl}/assets/1`;
  await lost;
  await fetch(faults, { method: 'DELETE' });
  dispatchEvent(new Event('online'));
  await expect.poll(() => picture.naturalWidth).toBeGreaterThan(0);
});
