import type { Definition } from '../shapes.ts';

/** Who is on which site: the user comes, and later leaves. */
export const signIn: Definition = {
  identifier: 'sign-in',
  label: 'Site register',
  version: 1,
  bucket: 'sign-in',
  settings: { requiredSuffix: '*', scrollToActiveSection: true },
  fields: [
    {
      type: 'Section',
      identifier: 'arrival',
      label: 'Arrival',
      icon: 'login',
      transitions: [{ source: 'Start', target: 'SignedIn', action: 'SignIn', actionLabel: 'Sign in' }],
      fields: [
        {
          type: 'Lookup',
          identifier: 'location',
          label: 'Site',
          placeholder: 'Search by name',
          isRequired: true,
          dataSourceConfig: {
            type: 'Collection',
            id: 'sites',
            sort: 'name',
            outputs: { _id: 'id', _display: 'name' },
          },
        },
        {
          type: 'Hierarchy',
          identifier: 'hierarchy',
          label: 'Area',
          hierarchyConfig: { selectionMode: 'Any' },
        },
        {
          type: 'DateTime',
          identifier: 'signIn',
          label: 'Arrived',
          isRequired: true,
          autofill: '$now',
          validators: [{ type: 'BeforeNow', message: 'Cannot lie ahead' }],
        },
      ],
    },
    {
      type: 'Section',
      identifier: 'departure',
      label: 'Departure',
      icon: 'logout',
      transitions: [{ source: 'SignedIn', target: 'SignedOut', action: 'SignOut', actionLabel: 'Sign out' }],
      fields: [
        {
          type: 'DateTime',
          identifier: 'signOut',
          label: 'Left',
          isRequired: true,
          autofill: '$now',
          validators: [
            { type: 'Expression', value: '$self == null || $self >= signIn', message: 'Before the arrival' },
          ],
        },
        { type: 'MultiText', identifier: 'remark', label: 'Remark' },
      ],
    },
  ],
};
