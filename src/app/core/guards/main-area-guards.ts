import { CanActivateFn } from '@angular/router';
import { companyGuard } from './company-guard';
import { mainAreaGuard } from './main-area-guard';
import { nativeAutoSignInGuard } from './native-auto-sign-in-guard';
import { projectLanguageGuard } from './project-language-guard';
import { tenantGuard } from './tenant-guard';

/** Who the user is and where the user works, in this order; what the project's content asks for comes after it. */
export const mainAreaGuards: CanActivateFn[] = [
  nativeAutoSignInGuard,
  tenantGuard,
  mainAreaGuard,
  companyGuard,
  projectLanguageGuard,
];
