/*
 * Plays the leaving of a page by dispatching its events on the window, while `fetch` fails as it
 * does without a network. Whether a failed request is repeated or reported depends on these
 * events, on the engine and on the device being on line. An absence outlasts the test that began
 * it, hence the `pageshow` after each one.
 */
import { ErrorType } from '../errors/error-type';
import { anyAnswer, signIn } from '../testing/local-platform';
import { json, noNetwork, watchFetch } from '../testing/watch-fetch';

/** As Safari does with all requests of a page that is being left. */
const refuseTwice = () => {
  // Counts down per call of `refuseTwice`: the first two requests fail, and the third is answered.
  let refusals = 2;
  watchFetch(() => (refusals-- > 0 ? noNetwork() : json({ id: 'answer' })));
};

const leave = () => dispatchEvent(new Event('beforeunload'));
const hide = () => dispatchEvent(new Event('pagehide'));
const comeBack = () => dispatchEvent(new Event('pageshow'));

const mockOnLine = (isOnLine: boolean) => vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(isOnLine);

/** Only one engine ends requests before it hides the page. */
const mockSafari = (isSafari: boolean) => vi.spyOn(CSS, 'supports').mockReturnValue(isSafari);
// The case of another engine overrides this in its own preparation.
beforeEach(() => mockSafari(true));
afterEach(comeBack);

it('repeats a request that ends because its page is being left, unless that could do something twice', async () => {
  const { client } = await signIn();
  refuseTwice();
  leave();
  await expect(client.get(client.buildUrl('me'), anyAnswer)).resolves.toEqual({ id: 'answer' });
  refuseTwice();
  // The third request would have been answered, so this rejection shows that the POST was not
  // repeated that far.
  await expect(client.post(client.buildUrl('users'), anyAnswer)).rejects.toMatchObject({
    type: ErrorType.Connection,
  });
});

it('repeats also what was refused meanwhile, and is told so only once its page is shown again', async () => {
  const { client } = await signIn();
  let end!: (failure: unknown) => void;
  const ended = new Promise<Response>((_, reject) => (end = reject));
  const { requests } = watchFetch(() => (requests.length > 1 ? json({ id: 'answer' }) : ended));
  leave();
  const answer = client.get(client.buildUrl('me'), anyAnswer);
  // The request must be under way before the page comes back, or it would not belong to the
  // absence.
  await expect.poll(() => requests.length).toBe(1);
  comeBack();
  end(new TypeError('Load failed'));
  await expect(answer).resolves.toEqual({ id: 'answer' });
});

it('repeats it on phones, which tell of the leave only when the page hides', async () => {
  const { client } = await signIn();
  refuseTwice();
  const answer = client.get(client.buildUrl('me'), anyAnswer);
  // The first refusal comes long before this event, so the client must hold it back for a while
  // instead of reporting it at once.
  setTimeout(hide, 300);
  await expect(answer).resolves.toEqual({ id: 'answer' });
});

// Each case takes away one condition for repeating: the absence, the network or the engine.
it.each([
  ['that is shown again', () => (leave(), comeBack())],
  ['that is not left after all, on a device without any', () => (leave(), mockOnLine(false))],
  ['of another engine', () => (leave(), mockSafari(false))],
])('reports a missing network to the page %s', async (_, prepare) => {
  const { client } = await signIn();
  refuseTwice();
  prepare();
  await expect(client.get(client.buildUrl('me'), anyAnswer)).rejects.toMatchObject({
    type: ErrorType.Connection,
  });
});
