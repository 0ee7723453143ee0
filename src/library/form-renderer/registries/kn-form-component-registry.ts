import { Service, Type } from '@angular/core';
import { FieldType } from '@sdk';
import {
  ComponentRegistry,
  ComponentRegistryOptions,
  ComponentRegistryType,
} from '@library/foundation/forms/component-registry';
import { ValueInputType } from '@library/inputs/value-input/value-inputs';
import { ActionGroup } from '@library/form-engine/containers/action-group/action-group';
import { ContentCarousel } from '@library/form-engine/containers/content-carousel/content-carousel';
import { FieldGroup } from '@library/form-engine/containers/field-group/field-group';
import { FormStep } from '@library/form-engine/containers/form-stepper/form-step';
import { FormStepper } from '@library/form-engine/containers/form-stepper/form-stepper';
import { Section } from '@library/form-engine/containers/section/section';
import { Separator } from '@library/form-engine/containers/separator/separator';
import { Survey } from '@library/form-engine/containers/survey/survey';
import { AddressInput } from '../address-input/address-input';
import { BoolInput } from '../bool-input/bool-input';
import { ChoiceInput } from '../choice-input/choice-input';
import { ContentInput } from '../content-input/content-input';
import { ContentLinkInput } from '../content-link-input/content-link-input';
import { FieldValueInput } from '../field-value-input/field-value-input';
import { FileListInput } from '../file-list-input/file-list-input';
import { ImageListInput } from '../file-list-input/image-list-input';
import { GeoLocationInput } from '../geo-location-input/geo-location-input';
import { HierarchyUnitInput } from '../hierarchy-unit-input/hierarchy-unit-input';
import { LookupInput } from '../lookup-input/lookup-input';
import { MultiChoiceInput } from '../multi-choice-input/multi-choice-input';
import { RepeatGroup } from '../repeat/repeat-group/repeat-group';

/** What edits the types of fields that are no single values. */
const components: Partial<Record<FieldType, Type<unknown>>> = {
  [FieldType.Section]: Section,
  [FieldType.Group]: FieldGroup,
  [FieldType.Repeat]: RepeatGroup,
  [FieldType.ActionGroup]: ActionGroup,
  [FieldType.Separator]: Separator,
  [FieldType.Stepper]: FormStepper,
  [FieldType.Step]: FormStep,
  [FieldType.Carousel]: ContentCarousel,
  [FieldType.Content]: ContentInput,
  [FieldType.Survey]: Survey,
  [FieldType.Bool]: BoolInput,
  [FieldType.Choice]: ChoiceInput,
  [FieldType.MultiChoice]: MultiChoiceInput,
  [FieldType.Lookup]: LookupInput,
  [FieldType.Address]: AddressInput,
  [FieldType.GeoLocation]: GeoLocationInput,
  [FieldType.Hierarchy]: HierarchyUnitInput,
  [FieldType.ImageList]: ImageListInput,
  [FieldType.FileList]: FileListInput,
  [FieldType.Link]: ContentLinkInput,
  // Forms don't ask for these.
  [FieldType.TextArray]: undefined,
  [FieldType.SoundList]: undefined,
  [FieldType.VideoList]: undefined,
  [FieldType.LinkList]: undefined,
  [FieldType.DefinitionLink]: undefined,
} satisfies Record<Exclude<FieldType, ValueInputType>, Type<unknown> | undefined>;

@Service()
export class KnFormComponentRegistry implements ComponentRegistry {
  readonly type = ComponentRegistryType.Input;

  get(type: FieldType, { isActive }: ComponentRegistryOptions = {}): Type<unknown> {
    const isStep = type === FieldType.Stepper || type === FieldType.Step;
    if (isStep && isActive !== true) return FieldGroup;
    return components[type] ?? FieldValueInput;
  }
}
