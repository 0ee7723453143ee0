import { toTenantName } from '@app/core/config/tenant-name';
import type { Environment } from '@app/core/environment';
import type { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { askEarly } from '@sdk';

/**
 * The first screen waits for the settings of the company and for its texts: this small script asks for them while the
 * application is still on its way. Where it cannot know what will be needed, it leaves that to the application.
 */
const text = document.querySelector<HTMLTemplateElement>('template#env')?.content.textContent;
const environment = text ? (JSON.parse(text) as Environment) : undefined;
// With a sign-in of its own, a deployment may lead elsewhere first.
if (environment && !environment.authProvider) {
  const { korvane, version: appVersion, flags } = environment;
  const tenant = korvane.tenant || toTenantName(localStorage.getItem('VeldraTenant'));
  if (tenant) {
    const baseUrl = korvane.baseUrl.replace('{{tenant}}', () => tenant);
    const platform = (window as WindowWrapper).Capacitor?.getPlatform() ?? 'web';
    askEarly(`${baseUrl}/v0/settings`, { ...korvane, baseUrl, appVersion, platform });
  }

  const isFirstVisit = !localStorage.getItem('VeldraTenantSettings') && !flags?.['translations'];
  const language = localStorage.getItem('KnLanguage') ?? (isFirstVisit ? 'en' : undefined);
  if (language) askEarly(`${korvane.translationsUrl}/${korvane.appId}/${language}.json`);
}
