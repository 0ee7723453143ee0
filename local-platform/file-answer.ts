import type { Call } from './call.ts';
import { Answer } from './http.ts';

interface File {
  type: string;
  bytes: Uint8Array;
  name?: string;
}

/** Sends a file, or the part of it that is asked for: long documents show before all of them is there. */
export function answerFile({ headers }: Call, { type, bytes, name }: File): Answer {
  const common = {
    'content-type': type,
    'x-content-type-options': 'nosniff',
    // Where the platform answers at the address of the application, these would run as it.
    ...(/html|xml|xsl/i.test(type) && { 'content-security-policy': 'sandbox' }),
    'accept-ranges': 'bytes',
    ...(name && { 'content-disposition': `inline; filename*=UTF-8''${encodeURIComponent(name)}` }),
  };
  const { length } = bytes;
  const [, first, last] = /^bytes=(\d*)-(\d*)$/.exec(headers.range ?? '') ?? [];
  if (!first && !last) return new Answer(200, bytes, { ...common, 'content-length': String(length) });
  // Without a beginning, that many bytes at the end are meant.
  const start = first ? Number(first) : Math.max(length - Number(last), 0);
  const end = first && last ? Math.min(Number(last) + 1, length) : length;
  if (start >= end) return new Answer(416, undefined, { 'content-range': `bytes */${length}` });
  return new Answer(206, bytes.subarray(start, end), {
    ...common,
    'content-range': `bytes ${start}-${end - 1}/${length}`,
    'content-length': String(end - start),
  });
}
