/** The fixed identity provider returns here. */
export const identityAuthorizeSegment = 'identity-authorize';
/** Invitation mails link here. */
export const completeRegistrationSegment = 'complete-registration';
/** Reset mails link here, and a forced change of the password leads here. */
export const passwordChangeSegment = 'password-change';
export const signInSegment = 'login';
export const signInFormSegment = 'form';
export const projectsSegment = 'projects';
export const requestPasswordChangeSegment = 'request-password-change';
/** The identity providers of the tenant return here. */
export const ssoSegment = 'sso';
export const tenantSelectorSegment = 'tenant';
export const mfaSegment = 'mfa';
export const identityHoldSegment = 'identity-hold';
export const signInHistorySegment = '~sign-in';

/** Links from outside name their company and their project after it. */
export const externalLinkSegment = 'e';

/** Of the nodes of the project's navigation. */
export const nodeSegment = 'n';
export const errorSegment = 'error';
export const offlineFormsSegment = 'offline-forms';
export const formDataSegment = 'form-data';
export const newSegment = 'new';
/** So do links to new records of earlier releases end that name no form. */
export const formerNewSegment = 'new-company';
/** And this is how the first releases had it, with the form as a parameter. */
export const firstNewSegment = '~new';
export const userProfileSegment = 'user-profile';
export const createUserSegment = 'create-user';
export const inviteUserSegment = 'invite-user';

/** Tells of several tables of one page which an address means. */
export const modulePositionParam = '$module';
