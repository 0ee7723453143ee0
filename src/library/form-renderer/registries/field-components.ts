/*
 * Holds one table that says which component stands for each field type in three situations. The
 * registries take a row apart by position: the one for forms reads the first entry, the one for
 * description lists the second and the one for paper the third, so the order within a row matters
 * as much as its content. A Stepper, for example, is a FormStepper in a form but a FieldGroup when
 * read or printed. As the table is a Record over FieldType, a new type without a row fails to
 * compile.
 */
import { Type } from '@angular/core';
import { FieldType } from '@sdk';
import { ActionGroup } from '@library/form-engine/containers/action-group/action-group';
import { ContentCarousel } from '@library/form-engine/containers/content-carousel/content-carousel';
import { FieldGroup } from '@library/form-engine/containers/field-group/field-group';
import { FormStep } from '@library/form-engine/containers/form-stepper/form-step';
import { FormStepper } from '@library/form-engine/containers/form-stepper/form-stepper';
import { Section } from '@library/form-engine/containers/section/section';
import { Separator } from '@library/form-engine/containers/separator/separator';
import { Survey } from '@library/form-engine/containers/survey/survey';
import { SurveyDescription } from '@library/form-engine/containers/survey/survey-description';
import { ValueInputType, valueInputs } from '@library/inputs/value-input/value-inputs';
import { AddressInput } from '../address-input/address-input';
import { BoolInput } from '../bool-input/bool-input';
import { ChoiceInput } from '../choice-input/choice-input';
import { ContentInput } from '../content-input/content-input';
import { ContentLinkInput } from '../content-link-input/content-link-input';
import { FieldDescription } from '../field-description/field-description';
import { FieldValueInput } from '../field-value-input/field-value-input';
import { FileListInput } from '../file-list-input/file-list-input';
import { ImageListInput } from '../file-list-input/image-list-input';
import { GeoLocationInput } from '../geo-location-input/geo-location-input';
import { HierarchyUnitInput } from '../hierarchy-unit-input/hierarchy-unit-input';
import { LookupInput } from '../lookup-input/lookup-input';
import { MultiChoiceInput } from '../multi-choice-input/multi-choice-input';
import { FieldMessage } from '../field-message/field-message';
import { SignatureDisplay } from '../signature-display/signature-display';
import { RepeatGroup } from '../repeat/repeat-group/repeat-group';

/** What stands for a field in a form, where it can only be read, and on paper. */
type FieldComponents = [input: Type<unknown>, description: Type<unknown>, printed: Type<unknown>];

/**
 * The row for plain values: the same input component serves the form and paper, and a description
 * stands in where the field can only be read. It is one shared array, so changing an entry in
 * place would change it for all the types that use it.
 */
const value: FieldComponents = [FieldValueInput, FieldDescription, FieldValueInput];
/**
 * Builds a row for each key of `valueInputs`, so an input added there needs no row of its own.
 * These rows are spread into the table first, and a row written out below them wins over one with
 * the same key. Object.fromEntries types its keys as plain strings, which is why the spread needs
 * a cast.
 */
const values = Object.fromEntries(Object.keys(valueInputs).map((type) => [type, value]));

// prettier-ignore
export const fieldComponents: Record<FieldType, FieldComponents> = {
  ...(values as Record<ValueInputType, FieldComponents>),
  Signature:      [FieldValueInput,    FieldDescription,  SignatureDisplay],
  Bool:           [BoolInput,          FieldDescription,  BoolInput],
  Choice:         [ChoiceInput,        FieldDescription,  ChoiceInput],
  MultiChoice:    [MultiChoiceInput,   FieldDescription,  MultiChoiceInput],
  Lookup:         [LookupInput,        FieldDescription,  LookupInput],
  Hierarchy:      [HierarchyUnitInput, FieldDescription,  HierarchyUnitInput],
  Address:        [AddressInput,       FieldDescription,  AddressInput],
  GeoLocation:    [GeoLocationInput,   FieldDescription,  GeoLocationInput],
  ImageList:      [ImageListInput,     FieldDescription,  ImageListInput],
  FileList:       [FileListInput,      FieldDescription,  FileListInput],
  Link:           [ContentLinkInput,   FieldDescription,  ContentLinkInput],
  Content:        [ContentInput,       ContentInput,      FieldMessage],
  Carousel:       [ContentCarousel,    ContentCarousel,   ContentCarousel],
  Separator:      [Separator,          Separator,         Separator],
  Survey:         [Survey,             SurveyDescription, Survey],
  Section:        [Section,            Section,           Section],
  Group:          [FieldGroup,         FieldGroup,        FieldGroup],
  Repeat:         [RepeatGroup,        RepeatGroup,       RepeatGroup],
  ActionGroup:    [ActionGroup,        ActionGroup,       ActionGroup],
  Stepper:        [FormStepper,        FieldGroup,        FieldGroup],
  Step:           [FormStep,           FieldGroup,        FieldGroup],
  // Forms don't ask for these.
  TextArray:      value,
  SoundList:      value,
  VideoList:      value,
  LinkList:       value,
  DefinitionLink: value,
};
