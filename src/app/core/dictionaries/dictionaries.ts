import { Dictionary } from '@library/foundation/dictionaries/check-translations';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { DisplayTK } from '@library/foundation/dictionaries/display';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { SmartFormsTK } from '@library/foundation/dictionaries/smart-forms';
import { TimezonesTK } from '@library/foundation/dictionaries/timezones';
import { InputTK } from '@library/form-renderer/dictionary';
import { UserProvisioningTK } from '@library/user-provisioning/dictionary';
import { IosPermissionsTK } from './ios-permissions';
import { ShellTK } from './shell';
import { VeldraTK } from './veldra';

/** Every key that the texts of a language have to serve. */
export const dictionaries: Dictionary[] = [
  { identifier: 'library-shared-terms', dictionary: SharedTermsTK },
  { identifier: 'library-common', dictionary: CommonTK },
  { identifier: 'library-smart-forms', dictionary: SmartFormsTK },
  { identifier: 'library-input', dictionary: InputTK },
  { identifier: 'library-display', dictionary: DisplayTK },
  { identifier: 'library-user-provisioning', dictionary: UserProvisioningTK },
  { identifier: 'timezones', dictionary: TimezonesTK },
  { identifier: 'veldra-shell', dictionary: ShellTK },
  { identifier: 'veldra-veldra', dictionary: VeldraTK },
  { identifier: 'ios-permissions', dictionary: IosPermissionsTK },
];
