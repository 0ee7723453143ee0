import { FieldType, FormData } from '@sdk';
import { RuntimeField } from '@library/data/runtime-definition';

export const isSection = ({ type }: RuntimeField): boolean => type === FieldType.Section;

/** The section that holds the field, or the field when it is one. */
export function sectionOf(field: RuntimeField | undefined): RuntimeField | undefined {
  return !field || isSection(field) ? field : sectionOf(field.parent);
}

/** Whether the record has left the section by one of its actions. */
export function isSectionHistorical({ transitions }: RuntimeField, { _history = [] }: FormData): boolean {
  return transitions.some(({ source, action }) =>
    _history.some((entry) => entry.state === source && entry.action === action),
  );
}
