export enum LocationProviderType {
  /** Offers search, geocoding and maps besides the device's position. */
  Google = 'Google',
  /** Reads the device's position only. */
  Korvane = 'Korvane',
}
