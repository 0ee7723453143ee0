export enum MessageLevel {
  Info = 'info',
  Success = 'success',
  Warning = 'warning',
  Error = 'error',
}
