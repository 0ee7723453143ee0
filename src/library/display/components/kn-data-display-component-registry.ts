/*
 * Chooses the component for a value by asking the static guard of each known component in turn.
 * Other registries wrap this one to change values before the choice, and a function finds the
 * registry that applies where it is called. A new kind of value needs a component with such a
 * guard and a place in the list.
 */
import { Service, inject } from '@angular/core';
import { isNotNull, isString } from '@sdk';
import { DataDisplayAttachment } from './data-display-attachment';
import { DataDisplayComponentRegistry, DataDisplayComponentType } from './data-display-component-registry';
import { DataDisplayContentModal } from './data-display-content-modal';
import { DataDisplayDataSeed } from './data-display-data-seed';
import { DataDisplayHref } from './data-display-href';
import { DataDisplayIcon } from './data-display-icon';
import { DataDisplayImage } from './data-display-image';
import { DataDisplayLozenge } from './data-display-lozenge';
import { DataDisplayMapMarker } from './data-display-map-marker';
import { DataDisplayMarkdown } from './data-display-markdown';
import { DataDisplayOptions } from './options/data-display-options';
import { DataDisplayPrimitive } from './data-display-primitive';
import { DataDisplayRouterLink } from './data-display-router-link';
import { DataDisplaySignature } from './data-display-signature';

@Service()
export class KnDataDisplayComponentRegistry implements DataDisplayComponentRegistry {
  /** The first that accepts a value shows it. */
  readonly components: DataDisplayComponentType[] = [
    DataDisplayPrimitive,
    DataDisplayImage,
    DataDisplayLozenge,
    DataDisplayIcon,
    DataDisplayHref,
    DataDisplayRouterLink,
    DataDisplayMapMarker,
    DataDisplayMarkdown,
    DataDisplayContentModal,
    DataDisplaySignature,
    DataDisplayAttachment,
    DataDisplayOptions,
    DataDisplayDataSeed,
  ];

  /**
   * Passes values through unchanged; registries for tables do their replacing at this step.
   */
  preDataTransform(value: unknown): unknown {
    return value;
  }

  get(value: unknown): DataDisplayComponentType | undefined {
    const component = this.components.find((type) => type.isDataAccepted(value));
    // Null, undefined and blank texts are ordinary empty data and give no warning. Zero and false
    // are not blank, so they would be reported if no component took them.
    const isBlank = !isNotNull(value) || (isString(value) && value.trim() === '');
    if (!component && !isBlank) {
      console.warn(
        'KnDataDisplayComponentRegistry.get - no match for',
        isString(value) ? `'${value}'` : value,
      );
    }
    return component;
  }
}

/** The registry that counts at this place. */
export function injectDataDisplayRegistry(): DataDisplayComponentRegistry {
  // Must run in an injection context, such as a field initializer. A registry bound at a component
  // nearby wins over one further out; with none bound, the general registry is used.
  return inject(DataDisplayComponentRegistry, { optional: true }) ?? inject(KnDataDisplayComponentRegistry);
}
