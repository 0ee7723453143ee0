const attribute = /([\w-]+)=(?:"([^"]*)"|'([^']*)'|([^\s=]*))/g;

/** Reads name=value pairs, their values quoted where they hold blanks. */
export function readAttributes(text: string): Record<string, string> {
  const pairs = [...text.matchAll(attribute)].map(([, name, ...values]) => {
    const [doubleQuoted, singleQuoted, plain] = values;
    return [name, doubleQuoted ?? singleQuoted ?? decode(plain)];
  });
  return Object.fromEntries(pairs);
}

/** Values such as "50%" are no percent-encoding, and stay. */
function decode(value: string): string {
  try {
    return decodeURIComponent(value);
  } catch {
    return value;
  }
}
