/*
 * Builds the pages and views of the harbour as constants when the module loads, with small helpers
 * for pictures, files and links to sites. Pages and views point at each other and at forms by
 * identifier, not by object reference, so the compiler does not notice a renamed target. In a
 * view, each key of the compound answers the field of the same identifier: office in contacts
 * fills the Phone field office. The buttons of directory follow the same rule one level down,
 * where each item is keyed by the identifiers of the repeated fields.
 */
import { pictures } from '../pictures.ts';
import type { Page, View } from '../shapes.ts';

/** A picture as content holds it. */
export function picture(id: string): object {
  // The id must exist in pictures. The exclamation mark only quiets the compiler: for an unknown
  // id, find returns undefined and the destructuring throws. Since the pages call this while the
  // module loads, a wrong id makes the import fail instead of showing a page without its picture.
  const { title, width, height } = pictures.find((one) => one.id === id)!;
  // Only the id is filled in here. The braces around platform have no dollar sign, so they stay in
  // the string as a placeholder: id '5' gives '{{platform}}/assets/5'.
  return { id, url: `{{platform}}/assets/${id}`, title, width, height };
}

/**
 * Nothing is looked up for a file, so the caller gives the title, and a wrong id passes unnoticed
 * here. As a const, this has to stand above the two lines that call it during loading; the same
 * holds for toSite and the pages that use it.
 */
const file = (id: string, title: string) => ({ id, url: `{{platform}}/assets/${id}`, title });
const rules = file('3', 'Safety rules.pdf');
const handbook = file('4', 'Site handbook.pdf');

/** Links name the kind of their content, its definition and, in a collection, the item. */
export const toSite = (id: number) => ({ compoundType: 'Collection', definitionIdentifier: 'sites', id });

/** The home page. A page holds its content on its fields. */
export const welcome: Page = {
  id: 1,
  identifier: 'welcome',
  title: 'Welcome to the harbour',
  _title: 'Welcome to the harbour',
  fields: [
    { type: 'ImageList', minWidth: 1600, minHeight: 500, value: [picture('5')] },
    {
      type: 'MultiText',
      value:
        '## Welcome to the harbour\n\nWe build the bridge over the **west basin**.\n\n' +
        '- Wear a helmet\n- Report [what goes wrong](#/n/3/incident-report)',
    },
    {
      type: 'DefinitionLink',
      tags: ['button'],
      value: { identifier: 'incident-report', name: 'Report an incident' },
    },
    {
      type: 'Link',
      tags: ['button'],
      value: { compoundType: 'Page', definitionIdentifier: 'handbook', _title: 'Open the handbook' },
    },
    { type: 'MultiText', template: 'warning', value: 'The crane path is closed on Mondays.' },
    {
      type: 'LinkList',
      label: 'Our sites',
      definitionIdentifier: 'sites',
      value: [toSite(1), toSite(2), toSite(3)],
    },
    { type: 'FileList', value: [rules] },
  ],
};

/**
 * The identifier 'handbook' is what the button on the welcome page names, and the card in
 * directory leads to '/handbook', so all three change together. The three pictures come from
 * passing picture straight to map, which works because it takes one parameter and ignores the
 * index that map adds. The site links carry no more than an id and their kind, so the table
 * columns photo, name and phone name values that are not in this page.
 */
export const siteHandbook: Page = {
  id: 2,
  identifier: 'handbook',
  title: 'Site handbook',
  _title: 'Site handbook',
  fields: [
    { type: 'MultiText', value: '## Before you start\n\nWhat everybody knows who works at the water.' },
    { type: 'ImageList', template: 'right', minWidth: 240, minHeight: 150, value: [picture('2')] },
    {
      type: 'MultiText',
      value:
        '**Helmet, vest and firm shoes** wherever work goes on.\n\n' +
        'Keep to the marked paths, and never cross below a hanging load. Whoever finds something loose ' +
        'ties it down or calls somebody who can.\n\nNobody works alone over water, and a boat is always ' +
        'within call.\n\nLadders stand on firm ground, and are tied at the top before anybody climbs.\n\n' +
        'What is broken gets a red label and goes back to the workshop the same day.',
    },
    { type: 'ImageList', minWidth: 4, minHeight: 3, value: ['6', '7', '8'].map(picture) },
    {
      type: 'LinkList',
      label: 'Whom to ask on site',
      template: 'table',
      tags: ['alternating'],
      columns: [{ identifier: 'photo' }, { identifier: 'name' }, { identifier: 'phone' }],
      definitionIdentifier: 'sites',
      value: [toSite(1), toSite(2), toSite(3)],
    },
    { type: 'FileList', template: 'pdf', label: 'The whole handbook', value: [handbook] },
  ],
};

/** A view has a definition, and its content beside it. */
export const contacts: View = {
  definition: {
    identifier: 'contacts',
    label: 'Whom to call',
    version: 1,
    type: 'View',
    fields: [
      { type: 'MultiText', identifier: 'intro', label: 'Introduction' },
      { type: 'Phone', identifier: 'office', label: 'Site office' },
      { type: 'Email', identifier: 'email', label: 'E-mail' },
      {
        type: 'LinkList',
        identifier: 'sites',
        label: 'Sites',
        definitionIdentifier: 'sites',
        template: 'table',
        columns: [{ identifier: 'name' }, { identifier: 'phone' }],
      },
    ],
  },
  compound: {
    id: 'contacts',
    _title: 'Whom to call',
    intro: 'In an emergency call **112** first.',
    office: '020 7946 0000',
    email: 'help@harbour-works.example',
    sites: [toSite(1), toSite(3)],
  },
};

/** Its cards lead on. */
export const directory: View = {
  definition: {
    identifier: 'where-to',
    label: 'Where to?',
    version: 1,
    type: 'View',
    fields: [
      { type: 'ImageList', identifier: 'icon', label: 'Logo' },
      { type: 'MultiText', identifier: 'description', label: 'Description' },
      {
        type: 'Repeat',
        identifier: 'buttons',
        label: 'Buttons',
        fields: [
          { type: 'ImageList', identifier: 'icon', label: 'Picture' },
          { type: 'Text', identifier: 'label', label: 'Label' },
          { type: 'Text', identifier: 'link', label: 'Link' },
        ],
      },
    ],
  },
  compound: {
    id: 'where-to',
    _title: 'Where to?',
    icon: [picture('1')],
    description: 'Choose what you came for.',
    buttons: [
      { label: 'Inspect a site', icon: [picture('8')], link: '/n/2/site-inspection' },
      { label: 'Report an incident', icon: [picture('6')], link: '/n/3/incident-report' },
      { label: 'Read the handbook', icon: [picture('2')], link: '/handbook' },
      { label: 'Look up the tides', icon: [picture('7')], link: 'https://tides.example/harbour' },
      { label: 'Log out', link: '/logout' },
    ],
  },
};
