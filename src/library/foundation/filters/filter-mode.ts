export enum FilterMode {
  /** The editor of a filter's value. */
  Input = 'Input',
  /** The removable chip that shows a set value. */
  Display = 'Display',
}
