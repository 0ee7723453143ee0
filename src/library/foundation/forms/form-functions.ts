/*
 * Gathers the helpers that read a form's definition and prepare its records. `amendFormData` gives
 * a record its state and history, and the transitions of the top-level sections then tell which
 * states exist and whether an action goes on with the form. `canKeepEditingOnNext` builds on
 * `targetSectionNextCondition` and adds the check of roles. Nothing is kept between calls, but
 * `amendFormData` writes into the record it receives, whereas `removeMetadataFields` returns a new
 * one.
 */
import type { Definition, FieldTemplate, FieldTemplateConfig, FieldTransition, FormData } from '@sdk';
import { FieldType, generateUUID } from '@sdk';
import { DateFunctions } from '../dates/date-functions';
import { FormDataMetadataField } from '../records/form-data-metadata-field';
import { amendDefinitionAutofills } from './definition-autofills';
import { FieldTemplateClasses } from './field-classes';
import type { Roles } from './roles';
import { RoleFunctions } from './role-functions';

/** The workflow state of a record that has not been through a transition yet. */
export const StartState = 'Start';

type Transition = Pick<FieldTransition, 'source' | 'target' | 'action' | 'tags' | 'keepOpen'>;

interface FormField<T extends Transition = Transition> {
  type: FieldType;
  /** On sections. */
  roles?: Roles;
  transitions?: T[];
}

/**
 * The functions declared below can be listed here already because function declarations are
 * hoisted; turned into `const` arrows they would not exist yet at this point.
 */
export const FormFunctions = Object.freeze({
  StartState,
  amendFormData,
  amendDefinitionAutofills,
  canKeepEditingOnNext,
  targetSectionNextCondition,
  getTransitions,
  getStates,
  getContentClasses,
  getUTCTime: () => DateFunctions.getUTCTimestamp(),
  isFieldEligibleForNavigation,
  removeMetadataFields,
});

/** Stamps a new record, in place; what is there already stays. */
function amendFormData(
  formData: FormData = {},
  definition?: Pick<Definition, 'identifier' | 'version'>,
): FormData {
  // `??=` fills only what is null or undefined, so stamping a record twice keeps its first id, and
  // an empty text or a version of 0 also stays.
  formData.id ??= generateUUID();
  formData._state ??= StartState;
  formData._history ??= [];
  formData._definitionIdentifier ??= definition?.identifier;
  formData._definitionVersion ??= definition?.version;
  return formData;
}

/** Whether the action just taken leads the user on to another section of the same form. */
function canKeepEditingOnNext(fields: FormField[], formData: FormData, userRoles?: Roles): boolean {
  // One matching section is enough. A section without `roles` asks for none and so matches any
  // user.
  return targetSectionNextCondition(fields, formData._action, formData._state).some((section) =>
    RoleFunctions.areRolesMatching(userRoles, section.roles),
  );
}

/** The sections that an action leads into, when it means to go on with the form. */
function targetSectionNextCondition<F extends FormField>(fields: F[], action?: string, state?: string): F[] {
  if (!action || !state) return [];
  // The action `Next` goes on by itself and must be spelled exactly so; other actions need
  // `keepOpen` or a tag that reads "next" in any case.
  const goesOn = ({ tags, keepOpen }: Transition) =>
    action === 'Next' || keepOpen || tags?.some((tag) => tag.toLowerCase() === 'next');

  return fields.filter((field) => {
    // A section is judged by its own transitions: one with this action has to end in the given
    // state. With `Submit` and Review, a section holding Review → Review tagged NEXT is returned,
    // one holding an untagged Start → Review is not.
    const taken = (field.transitions ?? []).filter((transition) => transition.action === action);
    const isTarget = field.type === FieldType.Section && taken.some(({ target }) => target === state);
    return isTarget && taken.some(goesOn);
  });
}

function getTransitions<T extends Transition>(definition?: { fields?: FormField<T>[] } | null): T[] {
  // Only sections at the top level of the definition are looked at; a missing definition gives an
  // empty list.
  const sections = (definition?.fields ?? []).filter((field) => field.type === FieldType.Section);
  return sections.flatMap((section) => section.transitions ?? []);
}

function getStates(definition?: { fields?: FormField[] } | null): string[] {
  const states = getTransitions(definition).flatMap(({ source, target }) => [source, target]);
  // Start comes first even if no transition names it, and the set keeps the order in which states
  // first appear.
  return [...new Set([StartState, ...states])];
}

function getContentClasses(
  templateConfig: FieldTemplateConfig | null | undefined,
  isActive: boolean,
  template?: FieldTemplate | null,
): string[] {
  // A template without an entry in the table serves as its own class name.
  const classes = template ? [FieldTemplateClasses[template] ?? template, 'raised'] : [];
  if (!template || !isActive || templateConfig?.activeBackgroundUntinted) classes.push('untinted-background');
  if (!isActive) classes.push('inactive');
  return classes;
}

function isFieldEligibleForNavigation(field: {
  type: FieldType;
  parent?: { type: FieldType } | null;
}): boolean {
  // A group counts only directly below a section; inside another group, or without a parent, it
  // does not.
  if (field.type === FieldType.Group) return field.parent?.type === FieldType.Section;
  return [FieldType.Section, FieldType.Step, FieldType.Stepper].includes(field.type);
}

/** A copy that holds the answers alone. */
function removeMetadataFields(formData: FormData): FormData {
  const metadata = new Set<string>(Object.values(FormDataMetadataField));
  return Object.fromEntries(Object.entries(formData).filter(([key]) => !metadata.has(key)));
}
