/*
 * Loads claims and turns them into properties whose identifiers carry the prefix of this file.
 * Without a request all claims are loaded at once; with one, each identifier with the prefix is
 * looked up by itself. What can't be had is reported through the caller's `skipped` array, not
 * thrown.
 */
import { ClaimConfig, FieldType, Option } from '@sdk';
import { DataDescriptorType } from '@library/foundation/records/data-descriptor-type';
import { DataProperty, SkippedProperty } from './data-descriptor';

const PREFIX = 'claims.';

interface ClaimSource {
  mayLoad: boolean;
  loadAll(): Promise<ClaimConfig[]>;
  loadOne(type: string): Promise<ClaimConfig | undefined>;
}

/** The claims that were requested, or all; tells in `skipped` what is missing and why. */
export async function loadClaimPropertyDescriptors(
  kind: DataDescriptorType,
  source: ClaimSource,
  skipped: SkippedProperty[],
  requested?: ReadonlySet<string>,
): Promise<ClaimConfig[]> {
  const skip = (identifier: string, name: string) => void skipped.push({ identifier, name });
  const denial = `No permission for /${kind}-claims`;
  if (!requested) {
    if (source.mayLoad) return source.loadAll();
    skip('claims', denial);
    return [];
  }

  const claims: ClaimConfig[] = [];
  for (const identifier of requested) {
    // Other identifiers, among them a bare 'claims' without the dot, are left to the caller.
    if (!identifier.startsWith(PREFIX)) continue;
    const type = identifier.slice(PREFIX.length);
    // Without permission nothing is loaded, and each requested claim gets the denial as its
    // reason. With it, 'claims.size' asks for the type 'size'.
    const claim = source.mayLoad ? await source.loadOne(type) : undefined;
    if (claim) claims.push(claim);
    else skip(identifier, source.mayLoad ? `${kind} claim '${type}' not found` : denial);
  }
  return claims;
}

export function claimToProperty({ type, label, valueType, options }: ClaimConfig): DataProperty {
  return {
    identifier: PREFIX + type,
    type: valueType,
    label,
    // Yes and No come with the rules.
    options: valueType === FieldType.Bool ? undefined : options?.map(claimOption),
  };
}

export const claimOption = ({ id, display }: { id: string; display: string }): Option => ({
  identifier: id,
  name: display,
});
