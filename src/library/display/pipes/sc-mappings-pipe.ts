/*
 * Gives a template the mappings of a source through sourceConfigMappings, or undefined for a
 * missing source or one without mappings.
 */
import { Pipe, PipeTransform } from '@angular/core';
import { SourceConfig, SourceConfigMappings } from '@library/data/sources/source-config';
import { sourceConfigMappings } from '../source-config-mappings';

/** What a data source maps. */
@Pipe({ name: 'scMappings' })
export class ScMappingsPipe implements PipeTransform {
  transform(source?: SourceConfig | null): SourceConfigMappings | undefined {
    return sourceConfigMappings(source);
  }
}
