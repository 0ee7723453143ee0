import { ErrorType } from '../errors/error-type';
import { anyAnswer, signIn } from '../testing/local-platform';
import { json, noNetwork, watchFetch } from '../testing/watch-fetch';

/** As Safari does with all requests of a page that is being left. */
const refuseTwice = () => {
  let refusals = 2;
  watchFetch(() => (refusals-- > 0 ? noNetwork() : json({ id: 'answer' })));
};

const leave = () => dispatchEvent(new Event('beforeunload'));
const comeBack = () => dispatchEvent(new Event('pageshow'));
afterEach(comeBack);

it('repeats a request that ends because its page is being left, unless that could do something twice', async () => {
  const { client } = await signIn();
  refuseTwice();
  leave();
  await expect(client.get(client.buildUrl('me'), anyAnswer)).resolves.toEqual({ id: 'answer' });
  refuseTwice();
  await expect(client.post(client.buildUrl('users'), anyAnswer)).rejects.toMatchObject({
    type: ErrorType.Connection,
  });
});

it('reports a missing network to the page that is shown again', async () => {
  const { client } = await signIn();
  refuseTwice();
  leave();
  comeBack();
  await expect(client.get(client.buildUrl('me'), anyAnswer)).rejects.toMatchObject({
    type: ErrorType.Connection,
  });
});
