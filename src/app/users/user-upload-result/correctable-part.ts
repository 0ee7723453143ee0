import { Service, inject } from '@angular/core';
import { HierarchyUnitLoader } from '@library/foundation/hierarchy/hierarchy-unit-loader';
import { NewUser } from '@library/user-provisioning/form-controls/new-user-record';
import { UserControlService } from '@library/user-provisioning/user-control-service';
import { NewUserAction, toNewUserContext } from '@library/user-provisioning/user-form-context';
import { ClaimsFieldPrefix, UserInfoControlKey } from '@library/user-provisioning/user-keys';
import { UserProvisioningCache } from '@library/user-provisioning/user-provisioning-cache';
import { Claim } from '@sdk';

/**
 * Finds of a refused entry what its form can show, and so correct. The rest would be refused again: unlike a stored
 * user, a new one has nothing to protect.
 */
@Service()
export class CorrectablePart {
  private readonly access = inject(UserControlService);
  private readonly units = inject(HierarchyUnitLoader);
  private readonly cache = inject(UserProvisioningCache);

  async read(action: NewUserAction, user: NewUser): Promise<NewUser> {
    const context = toNewUserContext(action);
    const editable = Object.entries(user).filter(
      // No file names the company: all new users of somebody may have the same.
      ([field]) => field === UserInfoControlKey.Company || this.access.isFieldEditable(context, field),
    );
    const { roles, units, claims, ...others }: NewUser = Object.fromEntries(editable);
    const given = this.access.getEditableRoles(context);
    return {
      ...others,
      roles: roles?.filter((role) => given?.includes(role) ?? true),
      claims: claims
        ?.filter(({ type }) => this.access.isFieldEditable(context, ClaimsFieldPrefix + type))
        .flatMap((claim) => this.toOffered(claim)),
      units: units?.length ? await this.findUnits(units) : [],
    };
  }

  /** A file may name an option as people read it. What is no option shows as none. */
  private toOffered(claim: Claim): Claim[] {
    const { options } = this.cache.userClaims.find(({ type }) => type === claim.type) ?? {};
    if (!options?.length) return [claim];
    const said = String(claim.value).trim().toLowerCase();
    const option =
      options.find(({ id }) => id === claim.value) ??
      options.find(({ id, display }) => [id, display].some((text) => text.toLowerCase() === said));
    return option ? [{ ...claim, value: option.id }] : [];
  }

  private async findUnits(ids: string[]): Promise<string[]> {
    try {
      return (await this.units.getUnits(ids)).map(({ id }) => id);
    } catch {
      // Nobody can tell now.
      return ids;
    }
  }
}
