/*
 * Offers roles as chips and writes their names to the control. ngOnInit passes the roles that are
 * not locked to show, which keeps the remaining names of the value aside. When the chips change,
 * nameOf and join turn them and the names set aside into the new value. The search text feeds
 * found, which picks the options from the cached roles.
 */
import { Component, computed, inject, input, signal, OnInit } from '@angular/core';
import { provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { RoleFunctions } from '@library/foundation/forms/role-functions';
import { Chips } from '@library/inputs/chips/chips';
import { Role } from '@sdk';
import { UserProvisioningCache } from '../../user-provisioning-cache';
import { PartialList } from '../partial-list';
import { RequiredMark } from '../required-mark';

const byName = RoleFunctions.stringsCaseInsensitiveLocalCompare;

/** The roles of a user, of which only those can be given and taken that the signed-in user may give. */
@Component({
  selector: 'kn-role-input',
  imports: [Chips, RequiredMark],
  template: `
    <kn-chips
      [control]="shown"
      [label]="label()"
      [debounce]="250"
      [options]="found()"
      [canDelete]="isEditable"
      nameProperty="display"
      (searchChange)="text.set($event ?? '')"
    >
      <kn-required-mark [control]="control" />
    </kn-chips>
  `,
  providers: [provideValueAccessor(() => RoleInput)],
})
export class RoleInput extends PartialList<Role> implements OnInit {
  readonly lockedRoles = input<string[]>([]);
  /** Their names; all without it. */
  readonly editableRoles = input<string[]>();

  private readonly cache = inject(UserProvisioningCache);

  /** The chips await new options each time that they ask, also for the same text. */
  protected readonly text = signal('', { equal: () => false });
  protected readonly found = computed(() => {
    const text = this.text().trim().toLowerCase();
    // A role without a label is matched by its name alone; for a role Admin with the label Office,
    // both "adm" and "off" find it.
    const matches = ({ name, label = '' }: Role) =>
      [name, label].some((part) => part.toLowerCase().includes(text));
    return this.cache.roles.filter(
      (role) => !this.lockedRoles().includes(role.name) && this.isEditable(role) && matches(role),
    );
  });
  /**
   * An empty list lets no role be edited, while undefined lets all be. An arrow function keeps
   * this when the template hands it over as canDelete.
   */
  protected readonly isEditable = ({ name }: Role) => this.editableRoles()?.includes(name) ?? true;

  ngOnInit(): void {
    const names = (this.control.value ?? []).filter((name) => !this.lockedRoles().includes(name));
    // A name that the cache does not know still gets a chip, showing the bare name.
    const toRole = (name: string) => this.cache.rolesByName.get(name) ?? { name, display: name };
    this.show(names.toSorted(byName).map(toRole));
  }

  protected override nameOf({ name }: Role): string {
    return name;
  }

  protected override join(aside: string[], chosen: string[]): string[] {
    // With Admin set aside and Viewer and Staff chosen, the value is Admin, Staff, Viewer. The
    // sort works on a new array, so neither argument is reordered.
    return [...chosen, ...aside].sort(byName);
  }
}
