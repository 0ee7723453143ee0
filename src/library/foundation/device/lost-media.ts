import { Subscription } from 'rxjs';
import { PageLife } from './page-life';

/** Pictures, sounds and videos that did not come in a dead spot come when the network is back. */
export function followLostMedia(): Subscription {
  return PageLife.networkBack.subscribe(() => {
    for (const picture of document.images) {
      const isLost = picture.complete && !picture.naturalWidth;
      if (isLost && picture.src) picture.setAttribute('src', picture.src);
    }
    for (const media of document.querySelectorAll<HTMLMediaElement>('audio, video')) {
      if (media.error) media.load();
    }
  });
}
