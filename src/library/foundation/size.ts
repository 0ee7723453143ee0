/**
 * Names five sizes by short lower-case texts, 'xs' to 'xl'.
 */
export enum Size {
  XS = 'xs',
  SM = 'sm',
  MD = 'md',
  LG = 'lg',
  XL = 'xl',
}
