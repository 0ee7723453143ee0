/*
 * Checks which rows a form field is described with, from its declaration and content to the terms
 * and data that come out. A single table of cases runs through the service behind the injection
 * token, each with a freshly set up display.
 */
import { TestBed } from '@angular/core/testing';
import { DataSourceType, FieldType } from '@sdk';
import { DataDisplayListItem } from '@library/data/display/data-display-value';
import { toSourceConfig } from '@library/data/sources/to-source-config';
import { DescribedField, FieldDescriptionServiceProvider } from './field-description-service';
import { setUpDisplay } from './testing/set-up-display';

/**
 * Describes one output, town, so a chosen user gives two rows: the user's name and the town.
 */
const sourceConfig = toSourceConfig({
  type: DataSourceType.Users,
  outputs: { _display: 'name', town: 'town' },
  outputFields: { town: { type: FieldType.Text, label: 'Town' } },
  outputDescriptors: [{ output: 'town' }],
});
/**
 * Number is the field type here and hides the global Number throughout this file.
 */
const { Choice, Number, Bool, Section } = FieldType;
/**
 * What a source-backed choice shows when nothing has been chosen, in place of a missing text.
 */
const nothingSelected = { selected: [], options: [] };

it.each<[string, unknown, DescribedField, DataDisplayListItem[] | undefined]>([
  [
    'a number',
    3,
    { type: Number, precision: 2, label: 'N', help: 'H' },
    [{ term: 'N', help: 'H', data: '3.00' }],
  ],
  [
    'a question without options',
    true,
    { type: Bool, label: 'Long', shortLabel: 'Short', options: [] },
    [
      {
        term: 'Short',
        data: {
          selected: ['true'],
          options: [
            { identifier: 'true', name: 'Yes' },
            { identifier: 'false', name: 'No' },
          ],
        },
      },
    ],
  ],
  [
    'a choice from a source',
    { _id: '1', _display: 'Ada', town: 'Porto' },
    { type: Choice, label: 'Who', sourceConfig },
    [
      { term: 'Who', data: 'Ada' },
      { term: 'Town', data: 'Porto', termTemplate: 'tertiary' },
    ],
  ],
  [
    'no choice',
    undefined,
    { type: Choice, label: 'Who', sourceConfig },
    [{ term: 'Who', data: nothingSelected }],
  ],
  ['a field without a value', 'x', { type: Section }, undefined],
])('describes %s', (_, content, field, expected) => {
  // The display has to be set up before the injection, because injecting creates the service and
  // its dependencies.
  setUpDisplay();
  expect(TestBed.inject(FieldDescriptionServiceProvider).transform(content, field)).toEqual(expected);
});
