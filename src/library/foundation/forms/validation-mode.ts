/** How the form debugger validates. */
export enum ValidationMode {
  On,
  Off,
  ExcludeRequired,
}

/** Which of a control's validators apply. */
export enum ValidatorSet {
  /** All of them. */
  Initial,
  RequiredExcluded,
}
