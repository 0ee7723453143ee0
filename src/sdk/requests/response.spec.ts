/*
 * Checks how the content type steers the reading of a body, and how a status outside 200 to 299
 * becomes a KnRequestError with message, type and data.
 */
import { ErrorType } from '../errors/error-type';
import { KnRequestError } from '../errors/kn-error';
import { checkResponse, getBody } from './response';

function response(status: number, type: string, body: string | null): Response {
  return new Response(body, { status, headers: { 'Content-Type': type } });
}

describe('responses', () => {
  // Vitest runs a function returned from beforeEach as a cleanup, and a spy is a function; void
  // keeps it from being returned.
  beforeEach(() => void vi.spyOn(console, 'warn').mockReturnValue());

  it('reads a body by its content type', async () => {
    expect(await getBody(response(200, 'application/json; charset=utf-8', '{"a":1}'))).toEqual({
      a: 1,
    });
    expect(await getBody(response(200, 'application/pdf', '%PDF'))).toBeInstanceOf(Blob);
    expect(await getBody(response(200, 'text/html', '<p>'))).toBe('<p>');
    // Without a content type the result is undefined, unlike the null for an empty JSON body.
    expect(await getBody(new Response())).toBeUndefined();
    expect(console.warn).not.toHaveBeenCalled();
    expect(await getBody(response(200, 'application/json', ''))).toBeNull();
    expect(console.warn).toHaveBeenCalledWith('Response.json() threw on empty body');
  });

  // Only a SyntaxError is taken for an empty body; these two must reach the caller unchanged.
  it.each([new DOMException('gone', 'AbortError'), new TypeError('network error')])(
    'takes an answer that broke off for none: %s',
    async (failure) => {
      const broken = response(200, 'application/json', '{}');
      vi.spyOn(broken, 'json').mockRejectedValue(failure);
      await expect(getBody(broken)).rejects.toBe(failure);
    },
  );

  // A 409 counts as a conflict only with JSON; the HTML one gets the server type, like the 502.
  // Without a message in the body the reason phrase is used.
  it.each([
    [404, 'application/json', '{"message":"No such record"}', 'No such record', 4],
    [404, 'application/json', '', 'Not Found', 4],
    [502, 'text/html', '<html>', 'Bad Gateway', 1],
    [409, 'application/json', '{"message":"Changed"}', 'Changed', 6],
    [409, 'text/html', '<html>', 'Conflict', 1],
  ])('turns %i %s "%s" into an error', async (status, type, body, message, errorType) => {
    // With both handlers in one then, the failure raised by the first is not caught by the second.
    const error: KnRequestError = await checkResponse(response(status, type, body)).then(
      () => expect.fail('must fail'),
      (reason) => reason,
    );
    expect(error).toBeInstanceOf(KnRequestError);
    expect(error).toMatchObject({ message, type: errorType as ErrorType, code: status });
    expect(error.data).toEqual(type === 'text/html' ? body : body ? JSON.parse(body) : null);
  });

  it('returns a success as it is', async () => {
    const created = new Response(null, { status: 201 });
    expect(await checkResponse(created)).toBe(created);
  });
});
