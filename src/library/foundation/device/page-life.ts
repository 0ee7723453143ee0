import {
  Observable,
  exhaustMap,
  filter,
  finalize,
  firstValueFrom,
  fromEvent,
  merge,
  share,
  skip,
  takeWhile,
  timer,
} from 'rxjs';

let isLeft = false;
addEventListener('pagehide', () => (isLeft = true));
addEventListener('pageshow', () => (isLeft = false));

const visibility = fromEvent(document, 'visibilitychange');
const shown = visibility.pipe(filter(() => document.visibilityState === 'visible'));
const hidden = visibility.pipe(filter(() => document.visibilityState === 'hidden'));
const cameBack = fromEvent<PageTransitionEvent>(window, 'pageshow').pipe(
  filter(({ persisted }) => persisted),
);

const away = merge(fromEvent(window, 'blur'), fromEvent(document, 'pause'), hidden);
const back = merge(fromEvent(window, 'focus'), fromEvent(document, 'resume'), shown);
let isAway = false;
away.subscribe(() => (isAway = true));
back.subscribe(() => (isAway = false));

const look = (address: string, mode: RequestMode, isAnswer: (answer: Response) => boolean) =>
  fetch(address, {
    method: 'HEAD',
    mode,
    cache: 'no-store',
    signal: AbortSignal.timeout(PageLife.pause),
  }).then(isAnswer, () => false);

/** Any answer will do, be it a refusal. */
const answers = (address: string): Promise<boolean> => look(address, 'no-cors', () => true);

/** A gateway that answers in the place of its host does so without leave for other sites, or says that it is out. */
const serves = (address: string): Promise<boolean> => look(address, 'cors', ({ status }) => status < 500);

/** Of hosts that somebody waits for. */
const looks = new Map<string, Observable<boolean>>();

/** The one place that knows whether the page is there, is looked at, and has a network. */
export const PageLife = {
  /** Between two looks at a host that does not answer, in milliseconds. */
  pause: 10_000,
  /** It can be seen again. */
  shown,
  /** For another page, maybe for good. Browsers keep it in memory, where it stands still with all that it holds. */
  left: fromEvent(window, 'pagehide'),
  /** From the browser's memory, just as it was when it was left. */
  cameBack,
  /** Nobody tells a page in memory, which therefore may have missed it. */
  networkBack: merge(fromEvent(window, 'online'), cameBack.pipe(filter(() => navigator.onLine))),
  /**
   * Tells when a host that is out of reach answers again: a device with a weak signal believes to be online all the
   * time, and no event comes. Silent when the host can be reached now.
   */
  answerOf(address: string, isThere = answers): Observable<boolean> {
    const known = looks.get(address);
    if (known) return known;
    const answer = timer(0, PageLife.pause).pipe(
      exhaustMap(() => isThere(address)),
      takeWhile((isThere) => !isThere, true),
      skip(1),
      filter(Boolean),
      finalize(() => looks.delete(address)),
      share(),
    );
    looks.set(address, answer);
    return answer;
  },
  /** Tells whenever it is worth asking a service again that was out of reach. It lets this site read the address. */
  mayAnswer(address: string): Observable<unknown> {
    // Somebody comes back from the page of a hotel, say, which has answered all the time.
    return merge(PageLife.networkBack, shown, PageLife.answerOf(address, serves));
  },
  /** The user has turned to something else, be it a frame or a file chooser of this page. */
  away,
  back,
  get isAway(): boolean {
    return isAway;
  },

  /** Any of these hosts. Asks them, since a device believes to be online wherever it has any signal. */
  canReach: (addresses: string[]): Promise<boolean> =>
    firstValueFrom(merge(...addresses.map(answers)).pipe(filter(Boolean)), { defaultValue: false }),
  /** Without one a request is certain to fail; with one it may. */
  get hasNetwork(): boolean {
    return navigator.onLine;
  },

  /** Whoever begins what other windows wait for asks first whether the page is still there to end it. */
  async untilHere(): Promise<void> {
    if (isLeft) await firstValueFrom(fromEvent(window, 'pageshow'));
  },
};
