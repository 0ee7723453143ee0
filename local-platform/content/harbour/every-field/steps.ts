/*
 * Defines one sample stepper that covers a plain step, a step shown on a condition, and a stepper
 * nested among the steps of another.
 */
import type { Field } from '../../shapes.ts';

/**
 * The condition of stepCrane reads needsCrane, a field of the step before it, so renaming that
 * identifier means changing the expression as well. craneAt is required inside a step that may be
 * hidden. The inner stepper takes the place of a third step and brings two steps of its own.
 */
export const steps: Field[] = [
  {
    type: 'Stepper',
    identifier: 'stepper',
    label: 'Step by step',
    isRequired: true,
    fields: [
      {
        type: 'Step',
        identifier: 'stepPlan',
        label: 'Plan the work',
        shortLabel: 'Plan',
        fields: [
          { type: 'Text', identifier: 'plan', label: 'What will you do?', isRequired: true },
          { type: 'Bool', identifier: 'needsCrane', label: 'With a crane' },
        ],
      },
      {
        type: 'Step',
        identifier: 'stepCrane',
        label: 'Order the crane',
        shortLabel: 'Crane',
        showIf: 'needsCrane == true',
        fields: [{ type: 'DateTime', identifier: 'craneAt', label: 'From when?', isRequired: true }],
      },
      {
        type: 'Stepper',
        identifier: 'innerStepper',
        label: 'Do the work',
        fields: [
          {
            type: 'Step',
            identifier: 'stepDo',
            label: 'Work',
            fields: [{ type: 'Number', identifier: 'hours', label: 'Hours' }],
          },
          {
            type: 'Step',
            identifier: 'stepClean',
            label: 'Tidy up',
            fields: [{ type: 'Bool', identifier: 'tidy', label: 'All is tidy' }],
          },
        ],
      },
    ],
  },
];
