/** Keys of the record that a step field holds. */
export enum StepMetadataField {
  LastViewedAt = '_lastViewedAt',
  LastCompletedAt = '_lastCompletedAt',
}
