import { FieldType, FormData } from '@sdk';
import { RuntimeField } from '@library/data/runtime-definition';

export const isSection = ({ type }: RuntimeField): boolean => type === FieldType.Section;

/** The section that holds the field, or the field when it is one. */
export function sectionOf(field: RuntimeField | undefined): RuntimeField | undefined {
  return !field || isSection(field) ? field : sectionOf(field.parent);
}

/**
 * Those that the record has left by one of their actions. An action that no section has any more was renamed: its state
 * tells which it was.
 */
export function pastSections(sections: readonly RuntimeField[], { _history = [] }: FormData): RuntimeField[] {
  const past = _history.flatMap(({ state, action }) => {
    const ofState = sections.filter(({ transitions }) => transitions.some(({ source }) => source === state));
    const left = ofState.filter(({ transitions }) =>
      transitions.some((transition) => transition.source === state && transition.action === action),
    );
    return left.length ? left : ofState;
  });
  return sections.filter((section) => past.includes(section));
}
