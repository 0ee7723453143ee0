/*
 * Plays the events of a page that is left and restored, which the module hears on the real window.
 */
import { PageLife } from './page-life';

const tell = (target: EventTarget, ...types: string[]) =>
  types.forEach((type) => target.dispatchEvent(new Event(type)));
const comeBack = () => dispatchEvent(new PageTransitionEvent('pageshow', { persisted: true }));

it('tells of the network also when it may have returned while the page was kept in memory', () => {
  const online = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
  const heard = vi.fn();
  const listening = PageLife.networkBack.subscribe(heard);
  onTestFinished(() => listening.unsubscribe());
  // A plain event has no `persisted`, so this pageshow does not count and the one call comes from
  // `online`.
  tell(window, 'pageshow', 'online');
  expect(heard).toHaveBeenCalledOnce();
  comeBack();
  expect(heard).toHaveBeenCalledOnce();
  online.mockReturnValue(true);
  comeBack();
  expect(heard).toHaveBeenCalledTimes(2);
});

it('holds back what a page that is left could not end', async () => {
  const begin = vi.fn();
  await PageLife.untilHere();
  tell(window, 'pagehide');
  const waiting = PageLife.untilHere().then(begin);
  // Lets pending promise callbacks run, so a wait that had ended too early would show.
  await new Promise((resolve) => setTimeout(resolve));
  expect(begin).not.toHaveBeenCalled();
  comeBack();
  await waiting;
});
