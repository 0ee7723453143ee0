import {
  Observable,
  Subscription,
  exhaustMap,
  filter,
  fromEvent,
  groupBy,
  map,
  merge,
  mergeMap,
  timer,
} from 'rxjs';
import { PageLife } from './page-life';

type Lost = HTMLImageElement | HTMLMediaElement;

/** What has no host, as a file that was just chosen, does not come later either. */
const hasHost = (element: unknown): element is Lost =>
  (element instanceof HTMLImageElement || element instanceof HTMLMediaElement) &&
  element.src.startsWith('http');
const hostOf = ({ src }: Lost) => src.split('/')[2];

/** Pictures, sounds and videos that did not come in a dead spot come when it ends, known to the device or not. */
export function followLostMedia(): Subscription {
  const triedAgain = new WeakSet<Lost>();
  /** A moment without a network is over soon; what fails again waits for its host, unless that has refused it. */
  const untilNextTry = (lost: Lost): Observable<unknown> => {
    if (triedAgain.has(lost)) return PageLife.answerOf(lost.src);
    triedAgain.add(lost);
    return timer(PageLife.pause);
  };
  const isWorthATry = fromEvent(document, 'error', { capture: true }).pipe(
    map(({ target }) => target),
    filter(hasHost),
    groupBy(hostOf),
    mergeMap((ofHost) => ofHost.pipe(exhaustMap(untilNextTry))),
  );
  return merge(PageLife.networkBack, isWorthATry).subscribe(bringLost);
}

function bringLost(): void {
  for (const picture of document.images) {
    const isLost = picture.complete && !picture.naturalWidth;
    if (isLost) askAgain(picture, 'src');
  }
  for (const media of document.querySelectorAll<HTMLMediaElement>('audio, video')) {
    if (media.error) resume(media);
    // Whether the picture in the place of a video has come is not told.
    if (!media.currentTime) askAgain(media, 'poster');
  }
}

/** Safari takes the same address for no news. */
function askAgain(element: Element, name: string): void {
  const address = element.getAttribute(name);
  if (!address) return;
  element.removeAttribute(name);
  element.setAttribute(name, address);
}

/** Goes on where the user was. */
function resume(media: HTMLMediaElement): void {
  const { currentTime } = media;
  media.load();
  media.currentTime = currentTime;
}
