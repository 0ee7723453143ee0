import { Dictionary } from '@library/foundation/dictionaries/check-translations';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { TimezonesTK } from '@library/foundation/dictionaries/timezones';
import { IosPermissionsTK } from './ios-permissions';
import { ShellTK } from './shell';
import { VeldraTK } from './veldra';

/** Every key that the texts of a language have to serve. */
export const dictionaries: Dictionary[] = [
  { identifier: 'library-shared-terms', dictionary: SharedTermsTK },
  { identifier: 'library-common', dictionary: CommonTK },
  { identifier: 'timezones', dictionary: TimezonesTK },
  { identifier: 'veldra-shell', dictionary: ShellTK },
  { identifier: 'veldra-veldra', dictionary: VeldraTK },
  { identifier: 'ios-permissions', dictionary: IosPermissionsTK },
];
