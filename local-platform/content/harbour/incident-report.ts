import type { Definition } from '../shapes.ts';

/** What happened, with photos and a signature; a supervisor closes the case. */
export const incidentReport: Definition = {
  identifier: 'incident-report',
  label: 'Incident report',
  version: 1,
  bucket: 'incidents',
  settings: { requiredSuffix: '*' },
  fields: [
    {
      type: 'Section',
      identifier: 'incident',
      label: 'Incident',
      icon: 'alert',
      transitions: [{ source: 'Start', target: 'Reported', action: 'Report', actionLabel: 'Report' }],
      fields: [
        {
          type: 'Text',
          identifier: 'title',
          label: 'What happened?',
          isRequired: true,
          maxLength: 120,
          isSearchable: true,
        },
        {
          type: 'DateTime',
          identifier: 'happenedAt',
          label: 'When?',
          isRequired: true,
          autofill: '$now',
          width: 'Half',
          validators: [{ type: 'BeforeNow', message: 'Cannot lie ahead' }],
        },
        {
          type: 'Hierarchy',
          identifier: 'place',
          label: 'Where?',
          width: 'Half',
          hierarchyConfig: { selectionMode: 'Any' },
        },
        {
          type: 'Choice',
          identifier: 'severity',
          label: 'How bad is it?',
          template: 'Radio',
          isRequired: true,
          options: [
            { identifier: 'near-miss', name: 'Nearly an accident' },
            { identifier: 'injury', name: 'Somebody is hurt' },
            { identifier: 'damage', name: 'Something is broken' },
          ],
        },
        {
          type: 'Content',
          label: 'First help, then paper',
          help: 'Call **112** before you go on with this form.',
          template: 'alert',
          showIf: "severity == 'injury'",
        },
        {
          type: 'MultiText',
          identifier: 'description',
          label: 'Describe it',
          variations: [
            {
              name: 'injury',
              condition: "severity == 'injury'",
              label: 'Who is hurt, and how?',
              validators: [{ type: 'MinLength', value: 10, message: 'Please tell a little more' }],
            },
          ],
        },
        { type: 'ImageList', identifier: 'photos', label: 'Photos', maxLength: 10 },
        { type: 'Signature', identifier: 'signature', label: 'Signature', isRequired: true },
      ],
    },
    {
      type: 'Section',
      identifier: 'closing',
      label: 'Closing',
      role: 'Supervisor',
      transitions: [
        {
          source: 'Reported',
          target: 'Closed',
          action: 'Close',
          actionLabel: 'Close the case',
          result: 'Closed',
        },
      ],
      fields: [{ type: 'MultiText', identifier: 'measures', label: 'What was done?', isRequired: true }],
    },
  ],
};
