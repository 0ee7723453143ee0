import { InjectionToken } from '@angular/core';

/** The build's configuration, as the start page carries it. */
export interface Environment {
  env: string;
  version: string;
  productVersion?: string;
  sentryDSN?: string;
  /** Routes stand after "#", so that a plain file server can serve the application. */
  useHashUrls?: boolean;
  flags?: Record<string, unknown>;
  theme?: Record<string, string>;
  themeConfig?: ThemeConfig;
  authProvider?: FixedIdentityProvider;
  /** Of the prompt that asks for a finger or the face. */
  fingerprintSecret?: string;
  korvane: PlatformEnvironment;
}

export interface ThemeConfig {
  cssVariables?: Record<string, string>;
  disableProjectTheme?: boolean;
  disableTenantLogo?: boolean;
  disableProjectLogo?: boolean;
}

/** An identity provider that signs in every user of the build. */
export interface FixedIdentityProvider {
  authorizationEndpoint: string;
  providerLoginLabel?: string;
  providerLoginIcon?: string;
}

export interface PlatformEnvironment {
  appId: string;
  appSecret: string;
  apiKey?: string;
  apiSecret?: string;
  /** Begins its host with the placeholder "{{tenant}}". */
  baseUrl: string;
  tenant?: string;
  projectId?: string;
  preview?: boolean;
  offline?: boolean;
  maxImageWidth?: number;
  projectLogoUrl?: string;
  privacyPolicyUrl?: string;
  privacyPolicyLabelTk?: string;
  termsOfUseMessageTk?: string;
  /** Leads some identity providers back to the application. */
  directoryUrl?: string;
  translationsUrl: string;
  reportingApiUrl: string;
}

export const Environment = new InjectionToken<Environment>('Environment');
