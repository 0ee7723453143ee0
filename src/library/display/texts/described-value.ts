const MAX_LENGTH = 40;

/** The pattern of a value for the log, without what it says: logs are sent to error reports. */
export function describeValue(value: unknown): string {
  const masked = toText(value).replace(/\p{L}/gu, 'x').replace(/\p{N}/gu, '0');
  return masked.length > MAX_LENGTH ? `${masked.slice(0, MAX_LENGTH)}…` : masked;
}

function toText(value: unknown): string {
  try {
    return JSON.stringify(value) ?? String(value);
  } catch {
    return String(value);
  }
}
