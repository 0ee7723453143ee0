/*
 * Collects sample fields for answers picked from given options: yes or no, one of several, several
 * of several, and a survey. The option lists are constants shared by reference between fields, so
 * editing one list changes each field that uses it.
 */
import type { Field, Option } from '../../shapes.ts';

const sizes: Option[] = [
  { identifier: 's', name: 'Small' },
  { identifier: 'm', name: 'Medium' },
  { identifier: 'l', name: 'Large' },
];

const explained: Option[] = [
  { identifier: 'ferry', name: 'Ferry', content: 'Slow, with **coffee**.' },
  { identifier: 'bridge', name: 'Bridge', content: 'Fast, with a view.' },
];

/**
 * Identifiers are derived from the names, so 'Monday' gets 'monday'. Renaming a day also changes
 * its identifier. Three fields below share this list.
 */
const days = ['Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday', 'Sunday'].map((name) => ({
  identifier: name.toLowerCase(),
  name,
}));

/**
 * The options of boolButtons have the strings 'true' and 'false' as identifiers and only replace
 * the wording of the two answers. In the survey the options sit on the parent: surveyShirt,
 * surveyBoots and surveyGloves have none of their own, and surveyBoots alone is required. The
 * multiChoice field limits its answer with maxLength 3, although it offers seven days.
 */
export const choices: Field[] = [
  { type: 'Bool', identifier: 'boolCheckbox', label: 'Yes or no: checkbox' },
  { type: 'Bool', identifier: 'boolRadio', label: 'Radio', template: 'Radio' },
  { type: 'Bool', identifier: 'boolTick', label: 'Tick and cross', template: 'BoolTickCross' },
  {
    type: 'Bool',
    identifier: 'boolButtons',
    label: 'Buttons',
    template: 'Buttons',
    options: [
      { identifier: 'true', name: 'Fits' },
      { identifier: 'false', name: 'Does not fit' },
    ],
  },
  { type: 'Bool', identifier: 'boolDropDown', label: 'Drop-down', template: 'DropDown' },

  {
    type: 'Choice',
    identifier: 'choiceRadio',
    label: 'One of several: radio',
    template: 'Radio',
    columnCount: 3,
    options: sizes,
  },
  { type: 'Choice', identifier: 'choiceDropDown', label: 'Drop-down', template: 'DropDown', options: days },
  {
    type: 'Choice',
    identifier: 'choiceContent',
    label: 'Radio with content',
    template: 'RadioWithContent',
    options: explained,
  },
  {
    type: 'Choice',
    identifier: 'choiceBoxes',
    label: 'Content alone',
    template: 'OptionWithContent',
    options: explained,
  },

  {
    type: 'MultiChoice',
    identifier: 'multiChoice',
    label: 'Several of several, at most three',
    options: days,
    maxLength: 3,
    columnCount: 3,
    layoutDirection: 'Column',
  },
  { type: 'MultiChoice', identifier: 'multiChoiceChips', label: 'Chips', template: 'Chips', options: days },

  {
    type: 'Survey',
    identifier: 'survey',
    label: 'Survey',
    options: sizes,
    fields: [
      { type: 'Choice', identifier: 'surveyShirt', label: 'Shirt' },
      { type: 'Choice', identifier: 'surveyBoots', label: 'Boots', isRequired: true },
      { type: 'MultiChoice', identifier: 'surveyGloves', label: 'Gloves that fit' },
    ],
  },
];
