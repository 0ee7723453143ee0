/*
 * Tests the user agent once, while the service is being created, and exposes the result as a
 * promise. For a refused browser the notice is put on the page before the promise rejects, so the
 * user sees why nothing follows.
 */
import { DOCUMENT, SecurityContext, Service, inject } from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import { ShellTK } from '@app/core/dictionaries/shell';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { injectText } from '@library/foundation/dictionaries/inject-text';

/** Refuses browsers that would show half of the application; needs the dictionaries to say so. */
@Service()
export class BrowserSupportService {
  private readonly document = inject(DOCUMENT);
  private readonly sanitizer = inject(DomSanitizer);
  private readonly text = injectText();
  /**
   * Internet Explorer 11 no longer says MSIE, hence the test for Trident/7. Fields are set in
   * order: `allowed` may call `refuse` at once, which needs all the fields above it.
   */
  private readonly isSupported = !/MSIE|Trident\/7\./.test(inject(WindowWrapper).navigator.userAgent);

  /** Rejected, the application does not start. */
  readonly allowed = this.isSupported ? Promise.resolve() : this.refuse();

  private refuse(): Promise<never> {
    const notice = this.document.createElement('p');
    notice.style.cssText = 'position: absolute; inset: 30px 0 auto; padding: 16px; text-align: center';
    const texts = [SharedTermsTK.BrowserNotSupported, ShellTK.DownloadCompatibleBrowserMessage];
    const html = texts.map((key) => this.text(key)).join('<br>');
    notice.innerHTML = this.sanitizer.sanitize(SecurityContext.HTML, html) ?? '';
    this.document.body.append(notice);
    return Promise.reject();
  }
}
