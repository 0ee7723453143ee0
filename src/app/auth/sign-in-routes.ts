import {
  projectsSegment,
  signInFormSegment,
  signInSegment,
  tenantSelectorSegment,
} from '@app/core/route-segments';
import { SignInParams } from '@app/core/session/sign-in-steps';

/** Commands of the routes that sign-in screens lead to; what is unknown stays out of the address. */
export const signInRoutes = {
  options: (params: SignInParams = {}) => ['/', signInSegment, onlyKnown(params)],
  form: (params: SignInParams & { username?: string; rememberMe?: boolean } = {}) => [
    '/',
    signInSegment,
    signInFormSegment,
    onlyKnown(params),
  ],
  projects: (params: SignInParams = {}) => ['/', signInSegment, projectsSegment, onlyKnown(params)],
  tenant: (tenant: string | null) => ['/', signInSegment, tenantSelectorSegment, onlyKnown({ tenant })],
};

function onlyKnown(params: object): Record<string, unknown> {
  return Object.fromEntries(Object.entries(params).filter(([, value]) => value));
}
