import { Service, inject } from '@angular/core';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { HierarchyUnitLoader } from '@library/foundation/hierarchy/hierarchy-unit-loader';
import { UserProvisioningTK } from '@library/user-provisioning/dictionary';
import { NewUser } from '@library/user-provisioning/form-controls/new-user-record';
import { UserControlService } from '@library/user-provisioning/user-control-service';
import { NewUserAction, toNewUserContext } from '@library/user-provisioning/user-form-context';
import { UserFormProvider } from '@library/user-provisioning/user-form-provider';
import { ClaimsFieldPrefix, UserInfoControlKey } from '@library/user-provisioning/user-keys';
import { UserProvisioningCache } from '@library/user-provisioning/user-provisioning-cache';
import { Claim, FieldType } from '@sdk';

const { Company, Roles, Units } = UserInfoControlKey;

interface Option {
  id: string;
  display: string;
}

/**
 * Finds of a refused entry what its form can show, and so correct. The rest would be refused again: unlike a stored
 * user, a new one has nothing to protect.
 */
@Service()
export class CorrectablePart {
  private readonly access = inject(UserControlService);
  private readonly permissions = inject(UserFormProvider);
  private readonly units = inject(HierarchyUnitLoader);
  private readonly cache = inject(UserProvisioningCache);
  private readonly text = injectText();

  async read(action: NewUserAction, user: NewUser): Promise<NewUser> {
    const context = toNewUserContext(action);
    const editable = Object.entries(user).filter(
      // No file names the company: all new users of somebody may have the same.
      ([field]) => field === Company || this.access.isFieldEditable(context, field),
    );
    const { units, claims, ...others }: NewUser = Object.fromEntries(editable);
    const offered = claims
      ?.filter(({ type }) => this.access.isFieldEditable(context, ClaimsFieldPrefix + type))
      .flatMap((claim) => this.toOffered(claim));
    return {
      ...others,
      // Nobody can tell where they can't be listed.
      claims: this.permissions.canListClaims() ? offered : user.claims,
      roles: user.roles && [...new Set(user.roles.flatMap((role) => this.toGiven(action, role)))],
      units: this.permissions.canListHierarchies() ? await this.findUnits(units) : user.units,
    };
  }

  /** By field: what the file said where the form shows something else, which is what it would send. */
  describeRest(action: NewUserAction, user: NewUser, shown: NewUser): Record<string, string> {
    const { roles = [], units = [], claims = [] } = user;
    const isShown = (claim: Claim) =>
      this.toOffered(claim).some(({ type, value }) =>
        shown.claims?.some((other) => other.type === type && String(other.value) === String(value).trim()),
      );
    const rest = new Map<string, string[]>();
    const add = (field: string, text: string) => rest.set(field, [...(rest.get(field) ?? []), text]);
    roles.filter((role) => !this.toGiven(action, role).length).forEach((role) => add(Roles, role));
    units.filter((unit) => !shown.units?.includes(unit)).forEach((unit) => add(Units, unit));
    claims
      .filter((claim) => !isShown(claim))
      .forEach(({ type, value }) => add(ClaimsFieldPrefix + type, value));
    const notes = [...rest].map(([field, texts]) => [
      field,
      this.text(UserProvisioningTK.UserSaidInFile, { text: texts.join(', ') }),
    ]);
    return Object.fromEntries(notes);
  }

  /** Nobody can tell where the roles can't be listed. */
  private toGiven(action: NewUserAction, role: string): string[] {
    if (!this.permissions.canListRoles()) return [role];
    const given = this.access.getEditableRoles(toNewUserContext(action));
    const options = this.cache.roles.map(({ name, label }) => ({ id: name, display: label ?? name }));
    return findOption(options, role).filter((name) => given?.includes(name) ?? true);
  }

  /** What is no option shows as none. */
  private toOffered(claim: Claim): Claim[] {
    const { options, valueType } = this.cache.userClaims.find(({ type }) => type === claim.type) ?? {};
    const offered = valueType === FieldType.Bool ? this.answers : options;
    return offered?.length ? findOption(offered, claim.value).map((value) => ({ ...claim, value })) : [claim];
  }

  /** A file may have been written in another language than that of the moment. */
  private get answers(): Option[] {
    return [
      { id: 'true', display: 'Yes' },
      { id: 'false', display: 'No' },
      { id: 'true', display: this.text(CommonTK.YesLabel) },
      { id: 'false', display: this.text(CommonTK.NoLabel) },
    ];
  }

  private async findUnits(ids: string[] = []): Promise<string[]> {
    if (!ids.length) return ids;
    try {
      return (await this.units.getUnits(ids)).map(({ id }) => id);
    } catch {
      // Nobody can tell now.
      return ids;
    }
  }
}

/** A file may name an option as people read it. */
function findOption(options: Option[], said: string): string[] {
  const text = String(said).trim().toLowerCase();
  const option =
    options.find(({ id }) => id === said) ??
    options.find(({ id, display }) => [id, display].some((name) => name.toLowerCase() === text));
  return option ? [option.id] : [];
}
