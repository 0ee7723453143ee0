import { Service, inject } from '@angular/core';
import { HierarchyUnitLoader } from '@library/foundation/hierarchy/hierarchy-unit-loader';
import { NewUser } from '@library/user-provisioning/form-controls/new-user-record';
import { UserControlService } from '@library/user-provisioning/user-control-service';
import { NewUserAction, toNewUserContext } from '@library/user-provisioning/user-form-context';
import { ClaimsFieldPrefix, UserInfoControlKey } from '@library/user-provisioning/user-keys';

/**
 * Finds of a refused entry what its form can show, and so correct. The rest would be refused again: unlike a stored
 * user, a new one has nothing to protect.
 */
@Service()
export class CorrectablePart {
  private readonly access = inject(UserControlService);
  private readonly units = inject(HierarchyUnitLoader);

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
      claims: claims?.filter(({ type }) => this.access.isFieldEditable(context, ClaimsFieldPrefix + type)),
      units: units?.length ? await this.findUnits(units) : [],
    };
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
