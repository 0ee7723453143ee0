import { Service, Type } from '@angular/core';
import { FieldType } from '@sdk';
import { ComponentRegistryOptions } from '@library/foundation/forms/component-registry';
import { ActionGroup } from '@library/form-engine/containers/action-group/action-group';
import { ContentCarousel } from '@library/form-engine/containers/content-carousel/content-carousel';
import { FieldGroup } from '@library/form-engine/containers/field-group/field-group';
import { Section } from '@library/form-engine/containers/section/section';
import { Separator } from '@library/form-engine/containers/separator/separator';
import { SurveyDescription } from '@library/form-engine/containers/survey/survey-description';
import { ContentInput } from '../content-input/content-input';
import { RepeatGroup } from '../repeat/repeat-group/repeat-group';
import { FieldDescriptionComponentRegistry } from './field-description-component-registry';

const containers: Partial<Record<FieldType, Type<unknown>>> = {
  [FieldType.Section]: Section,
  [FieldType.Group]: FieldGroup,
  [FieldType.Repeat]: RepeatGroup,
  [FieldType.Stepper]: FieldGroup,
  [FieldType.Step]: FieldGroup,
  [FieldType.ActionGroup]: ActionGroup,
  [FieldType.Separator]: Separator,
  [FieldType.Survey]: SurveyDescription,
  [FieldType.Content]: ContentInput,
  [FieldType.Carousel]: ContentCarousel,
};

/** What shows each type of field where it can only be read. */
@Service()
export class KnFormDescriptionListRegistry extends FieldDescriptionComponentRegistry {
  override get(type: FieldType, options: ComponentRegistryOptions = {}): Type<unknown> {
    const isMapping = type === FieldType.Repeat && options.isDataSourceMappingField;
    return (!isMapping && containers[type]) || super.get(type, options);
  }
}
