/**
 * Holds the names of query parameters; `ClientId` also names a field of token requests.
 */
export enum QueryParams {
  ImageCrop = 'crop',
  ImageWidth = 'w',
  AccessToken = 'access_token',
  ClientId = 'client_id',
  Form = 'from',
  Format = '_format',
}
