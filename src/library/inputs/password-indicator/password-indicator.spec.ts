/*
 * Follows the indicator from no password through a weak to a strong one, first through its input
 * and then through its control, and checks label and bar width.
 */
import { TestBed } from '@angular/core/testing';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { provideTranslateService } from '@ngx-translate/core';
import { PasswordIndicator } from './password-indicator';

it('shows how strong a password is, also one that is written later', async () => {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const fixture = TestBed.createComponent(PasswordIndicator);
  const element = fixture.nativeElement as HTMLElement;
  // Looked up anew at each call, as the bar exists only while there is a strength.
  const bar = () => element.querySelector<HTMLElement>('.bar');
  await fixture.whenStable();
  expect(element.textContent!.trim()).toBe(CommonTK.PasswordStrengthLabel);
  expect(bar()).toBeNull();
  fixture.componentRef.setInput('value', 'a');
  await vi.waitFor(() => expect(element.textContent).toContain(CommonTK.PasswordStrengthWeak), 5000);
  // The lowest score, 0, still fills one step of five.
  expect(bar()!.style.width).toBe('20%');
  fixture.componentInstance.control.setValue('kV7#pq!Lw2@xZ9');
  await expect.poll(() => element.textContent).toContain(CommonTK.PasswordStrengthStrong);
  expect(bar()!.style.width).toBe('100%');
});
