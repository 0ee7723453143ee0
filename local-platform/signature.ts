/*
 * Checks that a request was signed with the secret of a known application, and at about the
 * present time. The signed text is rebuilt from the request line by line, so its order and line
 * breaks must match the signer's exactly. Any failure is refused with 401.
 */
import { createHash, createHmac, timingSafeEqual } from 'node:crypto';
import type { IncomingMessage } from 'node:http';
import { refuse, splitAddress } from './http.ts';

const toleranceMinutes = 5;

/** Refuses a request whose keyed signature does not cover exactly what arrived. */
export function checkSignature(
  request: IncomingMessage,
  body: Buffer,
  secrets: Record<string, string>,
): void {
  const { headers, method } = request;
  const [, key, signature] = /^KORVANE ([^:]+):(.+)$/.exec(headers.authorization ?? '') ?? [];
  if (!key || !signature) refuse(401, 'The request is neither signed nor carries a token');
  // Own members only, so that an inherited name such as "constructor" is no key.
  const secret = Object.hasOwn(secrets, key)
    ? secrets[key]
    : refuse(401, `No application has the key ${key}`);

  const date = String(headers['x-korvane-date'] ?? '');
  const age = Math.abs(Date.now() - Date.parse(date));
  // The negated comparison also refuses a date such as month 13, which fits the pattern but gives
  // an age of NaN.
  if (!/^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d\.\d{3}Z$/.test(date) || !(age < toleranceMinutes * 60_000)) {
    refuse(401, `The signing time "${date}" is not the present`);
  }

  const { path, queryText } = splitAddress(request.url ?? '');
  const signed = [
    method,
    path,
    queryText,
    `host:${(headers.host ?? '').replace(/:\d+$/, '')}`,
    `content-type:${headers['content-type'] ?? ''}`,
    `accept-language:${headers['accept-language'] ?? ''}`,
    date,
    body.length ? createHash('sha256').update(body).digest('base64') : '',
  ].join('\n');
  const expected = createHmac('sha256', secret).update(signed).digest();
  const given = Buffer.from(signature, 'base64');
  // timingSafeEqual throws on unequal lengths, so these are compared first.
  if (given.length !== expected.length || !timingSafeEqual(given, expected)) {
    refuse(401, 'The signature does not match the request');
  }
}
