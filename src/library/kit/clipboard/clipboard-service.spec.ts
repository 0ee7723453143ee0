/*
 * Runs `setText` against a fake window, whose user agent decides the kind of device and whose
 * `writeText` succeeds or fails, and compares the messages of the toasts that result.
 */
import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { ToastService } from '../toast/toast.service';
import type { ClipboardOptions } from './clipboard-service';
import { ClipboardService } from './clipboard-service';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';

const fail = () => Promise.reject(new Error('refused'));

describe('ClipboardService', () => {
  async function copy(userAgent: string, writeText: () => Promise<void>, options?: ClipboardOptions) {
    // A failed copy is also logged; this keeps the test output quiet.
    vi.spyOn(console, 'error').mockReturnValue();
    const window = { navigator: { userAgent, clipboard: { writeText } } };
    const providers = [
      { provide: WindowWrapper, useValue: window },
      { provide: TranslateService, useValue: { instant: (key: string) => key } },
    ];
    // Some tests copy several times. Without a reset the toasts of earlier calls would be counted
    // again.
    TestBed.resetTestingModule().configureTestingModule({ providers });
    await TestBed.inject(ClipboardService).setText('text', options);
    return TestBed.inject(ToastService)
      .toasts()
      .map((toast) => toast.message);
  }

  it('says that a text was copied', async () => {
    const succeed = () => Promise.resolve();
    expect(await copy('Windows', succeed)).toEqual(['action_copy_feedback_success']);
    expect(await copy('Windows', succeed, { successFeedback: 'Code copied' })).toEqual(['Code copied']);
    expect(await copy('Windows', succeed, { silent: true })).toEqual([]);
  });

  // An undefined `silent` is where the devices differ: a desktop shows the failure, a phone does
  // not. An explicit value has the same effect on both.
  it.each([
    ['Windows', undefined, 1],
    ['Windows', true, 0],
    ['Android', undefined, 0],
    ['Android', true, 0],
    ['Android', false, 1],
  ])('on %s with silent %s shows %i failures', async (userAgent, silent, count) => {
    expect(await copy(userAgent, fail, { silent })).toHaveLength(count);
  });
});
