import { isDictionary } from '../guards';

/** For answers in which `null` means the same as what is not there. Entries of lists keep their places. */
export function dropNull<T>(answer: T): T {
  if (Array.isArray(answer)) answer.forEach(dropNull);
  else if (isDictionary(answer)) {
    for (const [key, value] of Object.entries(answer)) {
      if (value === null) delete (answer as Record<string, unknown>)[key];
      else dropNull(value);
    }
  }
  return answer;
}
