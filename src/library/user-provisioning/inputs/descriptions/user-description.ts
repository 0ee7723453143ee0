import { Component, inject, input, resource } from '@angular/core';
import { DataDescriptorService } from '@library/data/descriptors/data-descriptor-service';
import { DataDisplayEntityService } from '@library/display/data-display-entity-service';
import { DataDisplayList } from '@library/display/list/data-display-list';
import { UserInfo } from '@sdk';
import { UserInfoControlKey } from '../../user-keys';

/** The code can be the secret of the user's authenticator. */
const hidden: string[] = [UserInfoControlKey.VirtualMfaCode];

/** Units are identifiers; their paths have the names. */
const toReadable = (name: string) =>
  name === UserInfoControlKey.Units ? UserInfoControlKey.UnitPaths : name;

/** What a user is like, to be read only. */
@Component({
  selector: 'kn-user-description',
  imports: [DataDisplayList],
  template: `@if (items.hasValue()) {
    <kn-data-display-list class="small-label" [items]="items.value()" />
  }`,
})
export class UserDescription {
  readonly userInfo = input<UserInfo>();
  /** The names of fields, and of claims after "claims."; all without it. */
  readonly showOnly = input<readonly string[]>();

  private readonly descriptors = inject(DataDescriptorService);
  private readonly display = inject(DataDisplayEntityService);

  protected readonly items = resource({
    params: () => ({ user: this.userInfo(), showOnly: this.showOnly() }),
    loader: async ({ params: { user, showOnly = Object.keys(user ?? {}) } }) => {
      const isShown = (name: string) => !hidden.includes(name);
      const identifiersWhitelist = [...new Set(showOnly.map(toReadable))].filter(isShown);
      const { propertyDescriptorsMap } = await this.descriptors.getUserDataDescriptor(identifiersWhitelist);
      return this.display.displayUserAsDescriptionItems(user, propertyDescriptorsMap, {
        identifiersWhitelist,
      });
    },
  });
}
