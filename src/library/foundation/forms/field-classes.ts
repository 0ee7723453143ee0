import { FieldTemplate, FieldWidth } from '@sdk';
import { MessageLevel } from '../message-level';

/** The grid class of each width; a field without one takes a whole row. */
export const FieldWidthClasses: Partial<Record<FieldWidth, string>> = {
  [FieldWidth.Quarter]: 'col-1of4',
  [FieldWidth.Third]: 'col-1of3',
  [FieldWidth.TwoThirds]: 'col-2of3',
  [FieldWidth.Half]: 'col-1of2',
  [FieldWidth.Stretch]: 'col-1of1',
};

/** Marks an input that shows a message. */
export const MessageLevelClasses: Partial<Record<MessageLevel, string>> = {
  [MessageLevel.Warning]: 'warning',
  [MessageLevel.Error]: 'external-error',
};

export const MessageLevelIcons: Partial<Record<MessageLevel, string>> = {
  [MessageLevel.Warning]: 'warningSolid',
  [MessageLevel.Error]: 'errorSolid',
};

export const FieldTemplateIcons: Partial<Record<FieldTemplate, string>> = {
  [FieldTemplate.Success]: 'successSolid',
  [FieldTemplate.Warning]: 'warningSolid',
  [FieldTemplate.Alert]: 'errorSolid',
  [FieldTemplate.Info]: 'infoSolid',
};

/** Templates whose class is not their own name. */
export const FieldTemplateClasses: Partial<Record<FieldTemplate, string>> = {
  [FieldTemplate.Alert]: 'error',
};
