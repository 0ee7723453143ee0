/*
 * Describes the inspection form as two sections that hand a record back and forth through its
 * states. The first takes it from Start or Draft to Submitted, or keeps it as a Draft, which skips
 * validation so that half-filled answers can be saved. The second belongs to supervisors and takes
 * Submitted to Approved or back to Draft, from where the first section can submit it again. No
 * transition starts from Approved, so a record ends there. Hazard details, the follow-up date and
 * the remarks are tied to an answer or an action through `showIf` and `showOn`.
 */
import type { Definition } from '../shapes.ts';

/**
 * Used by the survey, whose three rows bring no options of their own, and by the supervisor's
 * overall verdict. The identifiers are what conditions compare: the next inspection depends on
 * overall == 'poor', so renaming 'poor' here without that condition would keep the date from being
 * asked for. Other strings reach into this form as well. The tables read site._id and
 * site._display, which are named in the outputs of the site lookup, and they filter and colour by
 * the state names. The helmet rule lets an empty answer pass and otherwise allows at most the
 * number of workers: 5 of 5 is accepted, 6 of 5 is not.
 */
const rating = [
  { identifier: 'good', name: 'Good' },
  { identifier: 'fair', name: 'Fair' },
  { identifier: 'poor', name: 'Poor' },
];

/** An inspector reports, a supervisor approves or sends it back. */
export const siteInspection: Definition = {
  identifier: 'site-inspection',
  label: 'Site inspection',
  version: 2,
  bucket: 'inspections',
  settings: { requiredSuffix: '*', scrollToActiveSection: true },
  fields: [
    {
      type: 'Section',
      identifier: 'inspection',
      label: 'Inspection',
      icon: 'view',
      role: 'Inspector,Supervisor',
      transitions: [
        { source: 'Start', target: 'Submitted', action: 'Submit', actionLabel: 'Submit' },
        {
          source: 'Start',
          target: 'Draft',
          action: 'Save',
          actionLabel: 'Save draft',
          validate: false,
          keepOpen: true,
        },
        { source: 'Draft', target: 'Submitted', action: 'Submit', actionLabel: 'Submit' },
        {
          source: 'Draft',
          target: 'Draft',
          action: 'Save',
          actionLabel: 'Save draft',
          validate: false,
          keepOpen: true,
        },
      ],
      fields: [
        {
          type: 'Lookup',
          identifier: 'site',
          label: 'Site',
          placeholder: 'Search by name',
          isRequired: true,
          dataSourceConfig: {
            type: 'Collection',
            id: 'sites',
            sort: 'name',
            findBy: 'code',
            outputs: { _id: 'id', _display: 'name', code: 'code' },
            outputFields: { code: { type: 'Text', label: 'Site code' } },
            outputDescriptors: [{ output: 'code' }],
          },
          dataCapture: { barcode: true },
        },
        {
          type: 'Date',
          identifier: 'inspectedOn',
          label: 'Date',
          isRequired: true,
          autofill: 'toDate($now)',
          width: 'Half',
        },
        {
          type: 'Text',
          identifier: 'inspectedBy',
          label: 'Inspector',
          isReadOnly: true,
          autofill: '$user.fullName',
          width: 'Half',
        },
        {
          type: 'Survey',
          identifier: 'ratings',
          label: 'State of the site',
          options: rating,
          fields: [
            { type: 'Choice', identifier: 'access', label: 'Access and paths', isRequired: true },
            { type: 'Choice', identifier: 'scaffolds', label: 'Scaffolds', isRequired: true },
            { type: 'Choice', identifier: 'waste', label: 'Waste' },
          ],
        },
        {
          type: 'Bool',
          identifier: 'hazardFound',
          label: 'Was a hazard found?',
          template: 'Radio',
          isRequired: true,
        },
        {
          type: 'Group',
          identifier: 'hazard',
          label: 'Hazard',
          icon: 'warning',
          showIf: 'hazardFound == true',
          fields: [
            {
              type: 'MultiText',
              identifier: 'hazardDescription',
              label: 'What is dangerous?',
              isRequired: true,
            },
            { type: 'ImageList', identifier: 'hazardPhotos', label: 'Photos', maxLength: 10 },
          ],
        },
        {
          type: 'Number',
          identifier: 'workers',
          label: 'Workers on site',
          width: 'Half',
          validators: [{ type: 'Min', value: 0, message: 'Not below 0' }],
        },
        {
          type: 'Number',
          identifier: 'helmets',
          label: 'Of these with a helmet',
          width: 'Half',
          validators: [
            {
              type: 'Expression',
              value: '$self == null || $self <= workers',
              message: 'More than there are workers',
            },
          ],
        },
        {
          type: 'ActionGroup',
          identifier: 'submission',
          label: 'Submission',
          showOn: 'Submit',
          fields: [{ type: 'MultiText', identifier: 'remark', label: 'Remark for the supervisor' }],
        },
      ],
    },
    {
      type: 'Section',
      identifier: 'review',
      label: 'Review',
      icon: 'tick',
      role: 'Supervisor',
      transitions: [
        {
          source: 'Submitted',
          target: 'Approved',
          action: 'Approve',
          actionLabel: 'Approve',
          result: 'Approved',
        },
        { source: 'Submitted', target: 'Draft', action: 'Return', actionLabel: 'Send back', validate: false },
      ],
      fields: [
        {
          type: 'Choice',
          identifier: 'overall',
          label: 'Overall',
          template: 'Radio',
          options: rating,
          isRequired: true,
        },
        {
          type: 'Date',
          identifier: 'followUp',
          label: 'Next inspection',
          showIf: "overall == 'poor'",
          isRequired: true,
          validators: [{ type: 'AfterNow', message: 'Must lie ahead' }],
        },
        {
          type: 'ActionGroup',
          identifier: 'returned',
          label: 'Sent back',
          showOn: 'Return',
          fields: [
            { type: 'MultiText', identifier: 'returnReason', label: 'What is missing?', isRequired: true },
          ],
        },
      ],
    },
  ],
};
