import { fromBase64, toBase64, toBytes } from './bytes';

const vectorLength = 12;

export interface Encrypted {
  /** Base64 of the initialisation vector and the ciphertext. */
  byteString: string;
  /** Spares `decrypt` the slow derivation. */
  cryptoKey: CryptoKey;
}

export async function encrypt(key: string, text: string): Promise<Encrypted> {
  const cryptoKey = await deriveKey(key);
  const iv = crypto.getRandomValues(new Uint8Array(vectorLength));
  const cipher = await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, cryptoKey, toBytes(text));
  return { byteString: toBase64(new Uint8Array([...iv, ...new Uint8Array(cipher)])), cryptoKey };
}

/** Fails when the text was made with another key or changed since. */
export async function decrypt(options: {
  key: string;
  cryptoKey?: CryptoKey;
  byteString: string;
}): Promise<string> {
  const cryptoKey = options.cryptoKey ?? (await deriveKey(options.key));
  const bytes = fromBase64(options.byteString);
  const iv = bytes.subarray(0, vectorLength);
  const plain = await crypto.subtle.decrypt({ name: 'AES-GCM', iv }, cryptoKey, bytes.subarray(vectorLength));
  return new TextDecoder().decode(plain);
}

/** The same text always gives the same key: it is its own salt. */
async function deriveKey(text: string): Promise<CryptoKey> {
  const secret = toBytes(text);
  const base = await crypto.subtle.importKey('raw', secret, 'PBKDF2', false, ['deriveKey']);
  return crypto.subtle.deriveKey(
    { name: 'PBKDF2', hash: 'SHA-256', salt: secret, iterations: 100_000 },
    base,
    { name: 'AES-GCM', length: 256 },
    false,
    ['encrypt', 'decrypt'],
  );
}
