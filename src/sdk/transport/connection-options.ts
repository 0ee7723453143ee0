/** One live object of the application: its fields are read anew at every request. */
export interface ConnectionOptions {
  /** Scheme and host of the tenant's API, without a trailing slash. */
  baseUrl: string;
  appId?: string;
  appVersion?: string;
  platform?: string;
  appSecret?: string;
  /** Signs requests in place of the application's id and secret. */
  apiKey?: string;
  apiSecret?: string;
  excludeKorvaneRequestHeaders?: boolean;
  /** How far the clock of the device is behind, in milliseconds. */
  clockOffset?: number;
}
