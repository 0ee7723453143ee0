/*
 * Pins down how thrown values become members of the error family. Members and look-alikes must
 * come back as the same object, foreign errors must keep their name, message and stack in a new
 * wrapper, and values that are no errors must get a message that describes them. The last test
 * follows statuses to their kind and reason.
 */
import {
  ensureError,
  ensureKnError,
  ensureKnRequestError,
  getKnRequestErrorByStatusCode,
  isAbortError,
  isKnError,
} from './ensure-error';
import { ErrorType } from './error-type';
import { KnError, KnMissingAccessTokenError, KnRequestError } from './kn-error';

describe('error family', () => {
  it('gives every class its literal name and its defaults', () => {
    expect(new KnError('x')).toMatchObject({ name: 'KnError', message: 'x', type: 0 });
    expect(new KnRequestError('x', ErrorType.NotFound, null, 404)).toMatchObject({
      name: 'KnRequestError',
      type: 4,
      code: 404,
    });
    expect(new KnMissingAccessTokenError()).toMatchObject({
      name: 'KnMissingAccessTokenError',
      message: 'Access token is missing',
      type: ErrorType.Unauthorized,
    });
  });

  it('returns instances of the family unchanged, also with a text as data', () => {
    // `isKnError` refuses a text as data, so this one is recognised by `instanceof` alone.
    const gateway = new KnRequestError('Bad Gateway', ErrorType.Server, '<html>', 502);
    expect(ensureKnError(gateway)).toBe(gateway);
    expect(ensureKnRequestError(gateway)).toBe(gateway);
    const own = new KnRequestError('no data');
    expect(ensureKnRequestError(own)).toBe(own);
  });

  it('leaves an aborted request recognisable', () => {
    // The shape is enough for `isKnError`: an Error with a numeric type and no data. That 20 is no
    // member of `ErrorType` does not matter there.
    const aborted = Object.assign(new DOMException('gone', 'AbortError'), { type: 20 });
    expect(isKnError(aborted)).toBe(true);
    expect(ensureKnError(aborted)).toBe(aborted);
    expect(isAbortError(aborted)).toBe(true);
    expect(isAbortError(new DOMException('late', 'TimeoutError'))).toBe(false);
  });

  it('describes what was thrown without being an error', () => {
    expect(ensureKnError('oh')).toMatchObject({
      message: 'This value was thrown as is, not through an Error: "oh"',
      type: ErrorType.Unknown,
    });
    expect(ensureError('oh', 'Sorry').message).toBe('Sorry');
    // `JSON.stringify` throws on an object that contains itself, which leads to the fixed message.
    const cycle: { self?: unknown } = {};
    cycle.self = cycle;
    expect(ensureError(cycle).message).toBe('[Unable to stringify the thrown value]');
  });

  it('keeps what a foreign error tells', () => {
    // A type given as text keeps this error from passing as a `KnError`, so it is wrapped.
    // `parseInt` then reads '3' as 3 and '404 ' as 404.
    const foreign = Object.assign(new TypeError('odd'), { type: '3', code: '404 ', data: 'text' });
    const error = ensureKnRequestError(foreign);
    expect(error).toBeInstanceOf(KnRequestError);
    expect(error).toMatchObject({ name: 'TypeError', message: 'odd', type: 3, code: 404 });
    expect(error.data).toBe('text');
    expect(error.stack).toBe(foreign.stack);
    // Neither 12 nor 999 is known, so both are dropped and the type falls back to its default.
    expect(ensureKnRequestError({ type: 12, code: 999 })).toMatchObject({
      type: ErrorType.Unknown,
      code: undefined,
    });
  });

  it('maps a status to kind and reason', () => {
    // 418 has a reason phrase but no kind of its own, hence the 0; 503 counts as a server failure,
    // hence the 1.
    const types = [400, 401, 403, 404, 409, 418, 503].map(
      (status) => getKnRequestErrorByStatusCode(status).type,
    );
    expect(types).toEqual([2, 3, 7, 4, 6, 0, 1]);
    expect(getKnRequestErrorByStatusCode(413).message).toBe('Request Entity Too Large');
    // 522 is not in the table and is replaced by 502 before its phrase is looked up.
    expect(getKnRequestErrorByStatusCode(522).message).toBe('Bad Gateway');
    expect(() => getKnRequestErrorByStatusCode(460)).toThrow('Status code does not exist: 460');
  });
});
