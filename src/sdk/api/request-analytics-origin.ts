/**
 * Tells which kind of view a request came from, for analytics.
 */
export enum RequestAnalyticsOrigin {
  Table = 'table',
  Form = 'form',
  Report = 'report',
}
