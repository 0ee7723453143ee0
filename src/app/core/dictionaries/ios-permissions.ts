/** What iOS tells the user when it asks for a permission. */
export const IosPermissionsTK = {
  CameraAccess: 'cameraAccess',
  MicrophoneUsageDescription: 'microphoneUsageDescription',
  PhotoLibraryReadAccess: 'photoLibraryReadAccess',
  PhotoLibraryReadWriteAccess: 'photoLibraryReadWriteAccess',
  LocationServicesAlwaysWhenInUse: 'locationServicesAlwaysWhenInUse',
  LocationServicesWhenInUse: 'locationServicesWhenInUse',
  LocationServicesAlways: 'locationServicesAlways',
} as const;
