/*
 * Creates the service under several user agents and checks both the outcome of `allowed` and
 * whether the notice stands on the page.
 */
import { TestBed } from '@angular/core/testing';
import { ShellTK } from '@app/core/dictionaries/shell';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { provideTranslateService } from '@ngx-translate/core';
import { BrowserSupportService } from './browser-support-service';

it.each([
  ['Mozilla/5.0 (Windows NT 10.0; Trident/7.0; rv:11.0) like Gecko', false],
  ['Mozilla/5.0 (compatible; MSIE 10.0)', false],
  ['Mozilla/5.0 (X11; Linux x86_64) Chrome/140.0', true],
])('%s may start the application: %s', async (userAgent, expected) => {
  // The user agent is all that the service reads from the window.
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      { provide: WindowWrapper, useValue: { navigator: { userAgent } } },
    ],
  });
  const { allowed } = TestBed.inject(BrowserSupportService);
  // Turns a rejection into false, so that both outcomes can be compared.
  expect(
    await allowed.then(
      () => true,
      () => false,
    ),
  ).toBe(expected);
  const notice = document.body.querySelector(':scope > p');
  expect(notice?.textContent.includes(ShellTK.DownloadCompatibleBrowserMessage) ?? false).toBe(!expected);
  // The body outlives the test, and the next case would find this notice.
  notice?.remove();
});
