/** Matched as parts of a Content-Type header, which may carry a charset. */
export enum ClientContentType {
  ApplicationJson = 'application/json',
  ApplicationPdf = 'application/pdf',
  ApplicationXWwwFormUrlencoded = 'application/x-www-form-urlencoded',
}

/** Formats of exports and of bulk uploads. */
export enum Formats {
  Json = 'json',
  Csv = 'csv',
  Xlsx = 'xlsx',
}
