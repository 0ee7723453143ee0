import { isDictionary, isNotNull } from '@sdk';

/** How a stored value tells which option it stands for. */
export interface OptionKeys {
  /** The property of an option that is stored in its place. */
  valueProperty?: string;
  /** A stored record stands for the option that has the same value here. */
  trackBy?: string;
}

export interface OfferedOption {
  option: unknown;
  isChosen: boolean;
  /** Stored, but not offered any more. */
  isUnknown: boolean;
}

/** The options, and after them what is stored but not offered any more, so that nobody sends it on unseen. */
export function offerOptions(
  options: readonly unknown[],
  stored: readonly unknown[],
  keys: OptionKeys,
): OfferedOption[] {
  const items = stored.filter((item) => isNotNull(item));
  const unknown = new Set(items.filter((item) => item !== ''));
  const offered = options.map((option) => {
    const same = items.filter((item) => standsFor(item, option, keys));
    same.forEach((item) => unknown.delete(item));
    return { option, isChosen: same.length > 0, isUnknown: false };
  });
  return [...offered, ...[...unknown].map((option) => ({ option, isChosen: true, isUnknown: true }))];
}

/** What is stored when an option is chosen; nothing where a record lacks the property. */
export function valueOf(option: unknown, valueProperty?: string): unknown {
  return valueProperty && isDictionary(option) ? option[valueProperty] : option;
}

function standsFor(item: unknown, option: unknown, { valueProperty, trackBy }: OptionKeys): boolean {
  if (option === item) return true;
  if (!isDictionary(option)) return false;
  const value = valueProperty && option[valueProperty];
  // Other programs store a yes or a number as text.
  if (isNotNull(value) && (value === item || (typeof item === 'string' && String(value) === item)))
    return true;
  return !!trackBy && isDictionary(item) && isNotNull(option[trackBy]) && option[trackBy] === item[trackBy];
}
