import { decoded } from '@library/foundation/decoded';

const attribute = /([\w-]+)=(?:"([^"]*)"|'([^']*)'|([^\s=]*))/g;

/** Reads name=value pairs, their values quoted where they hold blanks. */
export function readAttributes(text: string): Record<string, string> {
  const pairs = [...text.matchAll(attribute)].map(([, name, ...values]) => {
    const [doubleQuoted, singleQuoted, plain] = values;
    return [name, doubleQuoted ?? singleQuoted ?? decoded(plain)];
  });
  return Object.fromEntries(pairs);
}
