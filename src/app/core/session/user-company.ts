import { Service, inject } from '@angular/core';
import { CompaniesClient, Company, PermissionAction } from '@sdk';
import { AheadAnswer } from '../ahead-answer';
import { StoredContext } from '../context/stored-context';
import { Epoch } from '../epoch';
import { Permissions } from '../permissions/permissions';
import { getCompanyPath } from '../permissions/resource-paths';
import { Authentication } from './auth-service';

/** The user's company, which expressions read; a user without one works as well. */
@Service()
export class UserCompany {
  private readonly auth = inject(Authentication);
  private readonly permissions = inject(Permissions);
  private readonly companies = inject(CompaniesClient);
  private readonly context = inject(StoredContext);
  private readonly latest = new AheadAnswer<Company>(inject(Epoch), () => this.companies.get(this.id!));

  /** `load` then has less to wait for. */
  askAhead(): void {
    if (this.id) this.latest.askAhead();
  }

  /** From an earlier visit. */
  get isKnown(): boolean {
    return this.context.company?.id === this.id;
  }

  /** Never fails: what is stored serves. */
  async load(): Promise<void> {
    if (!this.id) return;
    const { isCurrent, answer } = this.latest.ask();
    try {
      const company = await answer;
      if (isCurrent()) this.context.company = company;
    } catch (error) {
      console.warn('companyGuard - failed to load user company', error);
    }
  }

  /** Nothing where the user may not read it. */
  private get id(): string | undefined {
    const id = this.auth.userInfo?.company?.id;
    return id && this.permissions.may(PermissionAction.Read, getCompanyPath(id)) ? id : undefined;
  }
}
