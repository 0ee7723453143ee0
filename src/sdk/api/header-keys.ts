/**
 * Names the HTTP headers used with the platform: standard ones, for sign-in, content, language and
 * versions, and its own, which begin with `X-Korvane-`.
 */
export enum HeaderKeys {
  Authorization = 'Authorization',
  ContentType = 'Content-Type',
  AcceptLanguage = 'Accept-Language',
  Etag = 'etag',
  IfMatch = 'If-Match',
  XKorvaneApp = 'X-Korvane-App',
  XKorvaneDate = 'X-Korvane-Date',
  XKorvaneDevice = 'X-Korvane-Device',
  XKorvaneAnalytics = 'X-Korvane-Analytics',
  XKorvaneContentVersion = 'X-Korvane-Content-Version',
}
