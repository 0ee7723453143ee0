/*
 * Answers what requests and screens need to know of the platform, from three sources: the settings
 * of the build, the session with its tenant and user, and the stored context with its project.
 * Plain settings of the build are copied once, at creation. Whatever depends on tenant, project or
 * device is a getter, so that a change counts from the next read. For the tenant, the project id
 * and the image width the build comes first; for the project's logo the project does.
 */
import { Service, inject } from '@angular/core';
import { DeviceService } from '@library/foundation/device/device-service';
import { ConnectionOptions, ProjectContentOptions, TenantSettings } from '@sdk';
import { StoredContext } from '../context/stored-context';
import { DeviceClock } from '../device/device-clock';
import { Environment } from '../environment';
import { ErrorReporter } from '../errors/error-reporter';
import { Session } from '../session/session';

/** The platform as the application talks to it. */
@Service()
export class PlatformConfig implements ConnectionOptions, ProjectContentOptions {
  /** Of the build, which is there without a network. */
  readonly ownLogo = 'assets/svg/product-logo.svg';
  readonly productLogoSecondary = 'assets/svg/product-logo-secondary-dark.svg';
  readonly productBackground = 'assets/img/product-bg.jpg';

  private readonly environment = inject(Environment);
  /**
   * Fields are set from top to bottom, so this must stay above those that read from it.
   */
  private readonly korvane = this.environment.korvane;
  private readonly context = inject(StoredContext);
  private readonly device = inject(DeviceService);
  private readonly clock = inject(DeviceClock);
  private readonly session = inject(Session);
  private readonly reporter = inject(ErrorReporter);

  private missesProject = false;

  readonly appId = this.korvane.appId;
  readonly appSecret = this.korvane.appSecret;
  readonly apiKey = this.korvane.apiKey;
  readonly appVersion = this.environment.version;
  readonly privacyPolicyUrl = this.korvane.privacyPolicyUrl;
  readonly privacyPolicyLabelTk = this.korvane.privacyPolicyLabelTk;
  readonly termsOfUseMessageTk = this.korvane.termsOfUseMessageTk;
  readonly directoryUrl = this.korvane.directoryUrl ?? '';
  readonly translationsUrl = this.korvane.translationsUrl;
  readonly reportingApiUrl = this.korvane.reportingApiUrl;

  constructor() {
    // Writes to the session directly, since the setter ignores every name while the tenant is
    // fixed.
    if (this.isTenantFixed) this.session.tenant = this.korvane.tenant;
  }

  /** The user cannot choose another one. */
  get isTenantFixed(): boolean {
    return !!this.korvane.tenant;
  }

  /** The build fixes it, or the user chooses it. */
  get tenant(): string | null {
    // An empty name in the build counts as none, as it does in isTenantFixed.
    return this.korvane.tenant || this.session.tenant;
  }
  set tenant(name: string | null | undefined) {
    if (!this.isTenantFixed) this.session.tenant = name;
  }

  get tenantSettings(): TenantSettings | null {
    return this.session.tenantSettings.value;
  }
  set tenantSettings(settings: TenantSettings | null | undefined) {
    this.session.tenantSettings.value = settings;
  }

  get baseUrl(): string {
    // A function as replacement keeps "$" in a name from being read as a pattern. Only the first
    // placeholder is filled: "{{tenant}}/{{tenant}}" becomes "acme/{{tenant}}".
    return this.korvane.baseUrl.replace('{{tenant}}', () => this.tenant ?? '');
  }

  /** For questions to a tenant that is not in effect yet. */
  connectionTo(tenant: string): ConnectionOptions {
    // These are read now, so a later change of the clock's offset does not reach the returned
    // object.
    const { appId, appSecret, apiKey, appVersion, platform, clockOffset } = this;
    const { apiSecret } = this.korvane;
    const baseUrl = this.korvane.baseUrl.replace('{{tenant}}', () => tenant);
    return { baseUrl, appId, appSecret, apiKey, apiSecret, appVersion, platform, clockOffset };
  }

  /** Signs, in nobody's name, what has no token: nothing of somebody whom another tab has signed out. */
  get apiSecret(): string | undefined {
    const { user, isOurs } = this.session;
    return user.value && !isOurs ? undefined : this.korvane.apiSecret;
  }

  get platform(): string {
    return this.device.getPlatform();
  }

  get clockOffset(): number {
    return this.clock.offset;
  }

  /** Empty while no project has been chosen. */
  get projectId(): string {
    const projectId = this.korvane.projectId || this.context.project?.id;
    if (!projectId) this.reportMissingProject();
    return projectId ?? '';
  }

  get offline(): boolean {
    // A false in the build does not overrule the project: either of them turns this on.
    return (this.korvane.offline || this.context.project?.offline) ?? false;
  }

  get maxImageWidth(): number | undefined {
    // Unlike above, a 0 in the build counts; only null and undefined leave it to the project.
    return this.korvane.maxImageWidth ?? this.context.project?.maxImageWidth;
  }

  get preview(): boolean {
    return this.context.preview;
  }

  get productLogo(): string {
    const logo = this.environment.themeConfig?.disableTenantLogo ? undefined : this.tenantSettings?.logo;
    return logo?.url ?? this.ownLogo;
  }

  get projectLogoUrl(): string | undefined {
    if (this.environment.themeConfig?.disableProjectLogo) return 'assets/svg/product-logo-dark.svg';
    return this.context.project?.logo?.url ?? this.korvane.projectLogoUrl;
  }

  private reportMissingProject(): void {
    // The project id may be read often, so one report has to do. A read before the tenant's
    // settings are there does not use it up.
    if (this.missesProject || !this.tenantSettings?.isCrashReportingEnabled) return;
    this.missesProject = true;
    // Taken from the build as they stand: the address keeps its placeholder, and the getter that
    // led here is not read again.
    const { appId, baseUrl, tenant, projectId } = this.korvane;
    void this.reporter.report('No Project ID - KORVANE-7675', {
      tags: {
        'app-id': appId,
        'project-version': this.environment.productVersion,
        tenantUrl: tenant && baseUrl,
        projectId,
      },
    });
  }
}
