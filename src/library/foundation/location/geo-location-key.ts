/**
 * Names the keys of a position's two coordinates, latitude and longitude.
 */
export enum GeoLocationKey {
  Lat = 'lat',
  Lng = 'lng',
}
