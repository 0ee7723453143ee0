import { KnControl } from '@library/controls/kn-control';
import { KnControlGroup } from '@library/controls/kn-control-group';

/** What a form offers an input for; the user only reads the others, if anything. */
export function findEditable(group: KnControlGroup | undefined, key: string): KnControl | undefined {
  const control = group?.get(key) as KnControl | null | undefined;
  control?.revision();
  return control?.enabled ? control : undefined;
}
