/*
 * Offers the settings that new users have in common, working directly on the control group handed
 * in by the parent. Which inputs appear depends on the group's enabled controls, through open();
 * which roles, companies and claims can be picked in them depends on the action, through
 * readAccess(). Nothing is saved here: the parent owns the group and finds the entered values in
 * it.
 */
import { Component, OnInit, inject, input } from '@angular/core';
import { SaidByField } from '@library/controls/error/said-by-field';
import { KnControl } from '@library/controls/kn-control';
import { KnControlGroup } from '@library/controls/kn-control-group';
import { ClaimEditor } from '@library/user-provisioning/inputs/claim-editor/claim-editor';
import { CompanyInput } from '@library/user-provisioning/inputs/company-input/company-input';
import { HierarchyInput } from '@library/user-provisioning/inputs/hierarchy-input/hierarchy-input';
import { RequiredMark } from '@library/user-provisioning/inputs/required-mark';
import { RoleInput } from '@library/user-provisioning/inputs/role-input/role-input';
import { UserControlService } from '@library/user-provisioning/user-control-service';
import { UserFieldLabelService } from '@library/user-provisioning/user-field-label-service';
import { NewUserAction, toNewUserContext } from '@library/user-provisioning/user-form-context';
import { UserInfoControlKey } from '@library/user-provisioning/user-keys';
import { FieldWidth } from '@sdk';
import { findEditable } from '../find-editable';

/** What new users are given: a company, units, roles and claims, as far as the signed-in user may give them. */
@Component({
  selector: 'kv-shared-settings',
  imports: [ClaimEditor, CompanyInput, HierarchyInput, RequiredMark, RoleInput, SaidByField],
  templateUrl: './shared-settings.html',
  styleUrl: '../boxes.css',
  host: { style: 'display: contents' },
})
export class SharedSettings implements OnInit {
  readonly group = input.required<KnControlGroup>();
  readonly action = input.required<NewUserAction>();
  /** What is to be said beside fields, by their names. */
  readonly notes = input<Record<string, string>>({});

  private readonly access = inject(UserControlService);

  protected readonly labels = inject(UserFieldLabelService).labelDictionary;
  protected readonly fields = UserInfoControlKey;
  protected readonly half = FieldWidth.Half;
  /**
   * Its type is taken from readAccess(), so a list added there is known here without a second
   * declaration. Unset until init.
   */
  protected allowed!: ReturnType<SharedSettings['readAccess']>;

  ngOnInit(): void {
    // The required action input cannot be read in a field initializer, where Angular would throw,
    // so this waits for init. It runs once: an action changed later would leave these lists as
    // they were.
    this.allowed = this.readAccess();
  }

  /** A control that can be edited. */
  protected open(key: UserInfoControlKey): KnControl | undefined {
    return findEditable(this.group(), key);
  }

  protected get claims(): KnControlGroup | undefined {
    // findEditable() is typed for single controls, while the claims are a group of them. The cast
    // goes through unknown because it only changes the type; a disabled or absent group still
    // gives undefined.
    return this.open(UserInfoControlKey.Claims) as unknown as KnControlGroup | undefined;
  }

  /**
   * The context made from the action is shared by the three questions, so roles, companies and
   * claims are judged for the same case of adding or inviting.
   */
  private readAccess() {
    const context = toNewUserContext(this.action());
    return {
      roles: this.access.getEditableRoles(context),
      companies: this.access.getEditableCompanies(context),
      claims: this.access.getEditableClaimsValues(context),
    };
  }
}
