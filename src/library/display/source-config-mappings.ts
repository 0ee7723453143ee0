import { SourceConfig, SourceConfigMappings } from '@library/data/sources/source-config';

/** What a source maps; a named source maps nothing. */
export function sourceConfigMappings(source?: SourceConfig | null): SourceConfigMappings | undefined {
  if (!source || !('mappings' in source)) return undefined;
  const { mappings, mappingsFrom, mappingsTo, mappingsVisibles } = source;
  return { mappings, mappingsFrom, mappingsTo, mappingsVisibles };
}
