/** What a step asks of the control that holds its answers. */
export interface StepControl {
  readonly valid: boolean;
  readonly invalid: boolean;
  readonly submitted: boolean;
  /** Rises with every change of the others. */
  revision(): number;
  setSubmitted(submitted?: boolean): void;
}
