/** The tokens of a path through a form's controls. */
export enum ControlPathOperator {
  /** A plain name. */
  Identifier,
  /** `..name`: that name at any depth. */
  Recursive,
  /** `[*]`: every item of an array. */
  Iterator,
  /** `*` */
  Wildcard,
  /** `$` */
  Root,
  /** `../` */
  Parent,
  /** `[n]` */
  Index,
}
