import type { Page, View } from '../shapes.ts';

const helmet = { id: '2', url: '{{platform}}/assets/2', title: 'Helmet', width: 240, height: 150 };
const rules = { id: '3', url: '{{platform}}/assets/3', title: 'Safety rules.pdf' };

/** A page holds its content on its fields. */
export const welcome: Page = {
  id: 1,
  identifier: 'welcome',
  title: 'Welcome to the harbour',
  _title: 'Welcome to the harbour',
  fields: [
    { type: 'ImageList', template: 'right', value: [helmet] },
    {
      type: 'MultiText',
      value: 'We build the bridge over the **west basin**.\n\n- Wear a helmet\n- Report what goes wrong',
    },
    { type: 'MultiText', template: 'warning', value: 'The crane path is closed on Mondays.' },
    { type: 'FileList', value: [rules] },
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
      },
    ],
  },
  compound: {
    id: 'contacts',
    _title: 'Whom to call',
    intro: 'In an emergency call **112** first.',
    office: '020 7946 0000',
    email: 'help@harbour-works.example',
    sites: [{ id: 1 }, { id: 3 }],
  },
};
