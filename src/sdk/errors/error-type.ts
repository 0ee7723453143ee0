/** `Unknown` is 0: compare a type, never test its truth. */
export enum ErrorType {
  Unknown = 0,
  Server = 1,
  Validation = 2,
  Unauthorized = 3,
  NotFound = 4,
  Connection = 5,
  Conflict = 6,
  Forbidden = 7,
  NullReference = 8,
}
