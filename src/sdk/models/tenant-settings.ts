/*
 * Gathers what a tenant sets for itself: name and contacts, ways to sign in, details of the app
 * and named switches. Only the name is required, so code that reads any other setting has to cope
 * with its absence.
 */
import { AuthProvider } from '../api/account-enums';

export interface TenantSettings {
  name: string;
  logo?: { url: string };
  contactName?: string;
  contactEmail?: string;
  contactPhone?: string;

  authProviders?: TenantAuthProvider[];
  isPasswordAuthSupported?: boolean;
  isUserEmailRequired?: boolean;
  isMfaEnforced?: boolean;
  usernameLoginLabel?: string;
  rememberMe?: boolean;
  rememberMeExpiryDays?: number;

  googleMapsApiKey?: string;
  isCrashReportingEnabled?: boolean;
  arePushNotificationsEnabled?: boolean;
  appInfo?: TenantAppInfo;
  /** Switches by name. */
  features?: Record<string, boolean>;
}

/**
 * Unlike the settings that hold it, an entry must carry both its number and its type; the rest may
 * be missing.
 */
export interface TenantAuthProvider {
  id: number;
  type: AuthProvider;
  clientId?: string;
  authorizationEndpoint?: string;
  /** The domain or tenant at the provider. */
  tenant?: string;
  /** Absent means true. */
  useDirectory?: boolean;
  /** Offered to support staff only. */
  isSupportProvider?: boolean;
  providerLoginLabel?: string;
  features?: { rememberUserMobile?: boolean; rememberUserDesktop?: boolean };
}

export interface TenantAppInfo {
  minVersion?: string;
  latestVersion?: string;
  webLink?: string;
  appStoreLink?: string;
}
