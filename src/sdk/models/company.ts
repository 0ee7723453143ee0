/*
 * Describes a company; only its identifier and name are certain to be there.
 */
import { CompanyStatus } from '../api/account-enums';
import { Claim } from '../values/claim';

export interface Company {
  id: string;
  name: string;
  status?: CompanyStatus;
  claims?: Claim[];
  /** Not published yet. */
  isPreview?: boolean;
}
