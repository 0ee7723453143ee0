import { toBase64, toBytes } from './bytes';

/** HMAC-SHA-256 in Base64. */
export async function hmac(message: string, key: string): Promise<string> {
  const algorithm = { name: 'HMAC', hash: 'SHA-256' };
  const secret = await crypto.subtle.importKey('raw', toBytes(key), algorithm, false, ['sign']);
  return toBase64(new Uint8Array(await crypto.subtle.sign('HMAC', secret, toBytes(message))));
}

/** SHA-256 in Base64; no body has no hash. */
export async function hashBody(text: string | null | undefined): Promise<string> {
  if (!text) return '';
  return toBase64(new Uint8Array(await crypto.subtle.digest('SHA-256', toBytes(text))));
}

/** SHA-1 in hexadecimal digits, as the breached-password service asks for it. */
export async function toHexString(text: string): Promise<string> {
  const digest = new Uint8Array(await crypto.subtle.digest('SHA-1', toBytes(text)));
  return Array.from(digest, (byte) => byte.toString(16).padStart(2, '0')).join('');
}
