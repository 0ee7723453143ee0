/*
 * Assembles the sample form from the field lists of the neighbouring modules, one section per
 * list. The sections share one array of transitions, so a change to it affects them all.
 */
import type { Definition, Field, Transition } from '../../shapes.ts';
import { choices } from './choices.ts';
import { dates } from './dates.ts';
import { placesAndFiles } from './places-and-files.ts';
import { sources } from './sources.ts';
import { steps } from './steps.ts';
import { structure } from './structure.ts';
import { texts } from './texts.ts';

/**
 * Two sources with two actions each give four transitions, all ending in Sent. Because Sent is
 * also a source, a document can be sent or kept again after the first time. Keep differs from Send
 * by turning validation off and keeping the form open.
 */
const transitions: Transition[] = ['Start', 'Sent'].flatMap((source) => [
  { source, target: 'Sent', action: 'Send', actionLabel: 'Send' },
  {
    source,
    target: 'Sent',
    action: 'Keep',
    actionLabel: 'Keep for later',
    validate: false,
    keepOpen: true,
    hasPersistentVisibility: true,
  },
]);

function section(identifier: string, label: string, fields: Field[]): Field {
  return { type: 'Section', identifier, label, transitions, fields };
}

/** Every kind of field that a form can show, in its variants. */
export const everyField: Definition = {
  identifier: 'every-field',
  label: 'All kinds of answers',
  version: 1,
  bucket: 'samples',
  settings: { requiredSuffix: '*', optionalSuffix: '(optional)', isNavigationEnabled: true },
  fields: [
    section('textSection', 'Texts and numbers', texts),
    section('dateSection', 'Dates and times', dates),
    section('choiceSection', 'Choices', choices),
    section('sourceSection', 'Records', sources),
    section('placeSection', 'Places and files', placesAndFiles),
    section('structureSection', 'Structure', structure),
    section('stepSection', 'Steps', steps),
  ],
};
