import { Service, Type } from '@angular/core';
import { FieldType } from '@sdk';
import {
  ComponentRegistry,
  ComponentRegistryOptions,
  ComponentRegistryType,
} from '@library/foundation/forms/component-registry';
import { ActionGroup } from '@library/form-engine/containers/action-group/action-group';
import { ContentCarousel } from '@library/form-engine/containers/content-carousel/content-carousel';
import { FieldGroup } from '@library/form-engine/containers/field-group/field-group';
import { Section } from '@library/form-engine/containers/section/section';
import { Separator } from '@library/form-engine/containers/separator/separator';
import { SurveyDescription } from '@library/form-engine/containers/survey/survey-description';
import { ContentInput } from '../content-input/content-input';
import { FieldDescription } from '../field-description/field-description';
import { RepeatGroup } from '../repeat/repeat-group/repeat-group';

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
export class KnFormDescriptionListRegistry implements ComponentRegistry {
  readonly type = ComponentRegistryType.Display;

  get(type: FieldType, { isDataSourceMappingField }: ComponentRegistryOptions = {}): Type<unknown> {
    const isMapping = type === FieldType.Repeat && isDataSourceMappingField;
    return (!isMapping && containers[type]) || FieldDescription;
  }
}
