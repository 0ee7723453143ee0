/*
 * Shows an input for each configured claim whose control exists and is enabled. The configurations
 * come from the cache and are narrowed to the options that may be given. The template then looks
 * up the control for each by claim type, so a configuration without a control is passed over.
 */
import { Component, computed, inject, input } from '@angular/core';
import { KnControl } from '@library/controls/kn-control';
import { KnControlGroup } from '@library/controls/kn-control-group';
import { FieldWidthClasses } from '@library/foundation/forms/field-classes';
import { ClaimConfig, FieldType, FieldWidth } from '@sdk';
import { EditableClaimValues } from '../../user-control-service';
import { UserFormProvider } from '../../user-form-provider';
import { ClaimsFieldPrefix } from '../../user-keys';
import { UserProvisioningCache } from '../../user-provisioning-cache';
import { ClaimField } from '../claim-field/claim-field';

/** Those claims of a user that can be edited. */
@Component({
  selector: 'kn-claim-editor',
  imports: [ClaimField],
  template: `
    @for (config of configs(); track config.type) {
      @let claim = controlOf(config);
      @if (claim?.enabled) {
        <kn-claim-field
          [class]="column()"
          [claimConfig]="config"
          [control]="claim"
          [note]="notes()[prefix + config.type]"
        />
      }
    }
  `,
  host: { class: 'grid' },
})
export class ClaimEditor {
  /** The group of the claims. */
  readonly control = input.required<KnControlGroup>();
  /**
   * A claim type without an entry here keeps all its options.
   */
  readonly editableClaimsValues = input<EditableClaimValues[]>([]);
  /** What is to be said beside fields, by their names. */
  readonly notes = input<Record<string, string>>({});
  readonly width = input(FieldWidth.Stretch);

  private readonly permissions = inject(UserFormProvider);
  private readonly cache = inject(UserProvisioningCache);

  protected readonly prefix = ClaimsFieldPrefix;
  protected readonly column = computed(() => FieldWidthClasses[this.width()] ?? 'col-1of1');
  /**
   * Without permission to list claims there are no configurations, and the editor stays empty even
   * if the group has controls.
   */
  protected readonly configs = computed(() =>
    this.permissions.canListClaims() ? this.cache.userClaims.map((config) => this.narrow(config)) : [],
  );

  protected controlOf({ type }: ClaimConfig): KnControl | undefined {
    const group = this.control();
    // The result is unused. The call is made for the read itself, which ties the view to changes
    // of the group, since the controls object below is a plain property.
    group.revision();
    // A path would split types at their points.
    return group.controls[type] as KnControl | undefined;
  }

  /** Offers only those options that the signed-in user may give. */
  private narrow(config: ClaimConfig): ClaimConfig {
    // Only claims with a choice of options can be narrowed; others pass unchanged even if an entry
    // names them.
    const hasOptions = [FieldType.Choice, FieldType.MultiChoice].includes(config.valueType);
    const pinned = this.editableClaimsValues().find(({ type }) => type === config.type);
    if (!pinned || !hasOptions) return config;
    // An entry for region with ['south'] leaves only the option whose id is south, and an entry
    // without values leaves none. The copy keeps the cached configuration intact.
    return { ...config, options: config.options?.filter(({ id }) => pinned.values.includes(id)) };
  }
}
