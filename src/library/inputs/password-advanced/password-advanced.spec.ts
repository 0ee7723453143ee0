/*
 * Drives the password field in a real browser, inside a small page that owns the control and
 * collects what the field emits. `open` replaces the breach lookup with a spy, so each test
 * decides the answer and can count the questions. The waits are measured against the pause of 300
 * ms in `breachWarning`.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { KnControl } from '@library/controls/kn-control';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { MarkdownProvider } from '@library/kit/markdown/markdown-provider';
import { ValidatorFunctions } from '@library/foundation/validators/validator-functions';
import { provideTranslateService } from '@ngx-translate/core';
import { page, userEvent } from 'vitest/browser';
import { PasswordService } from '../password/password-service';
import { PasswordAdvanced } from './password-advanced';

@Component({
  selector: 'kn-password-page',
  imports: [PasswordAdvanced],
  template:
    '<kn-password-advanced label="Password" [control]="control" (valueChange)="values.push($event)" />',
})
class PasswordPage {
  /**
   * The least length makes `abc` invalid, and `breachWarning` asks only while the control is
   * valid.
   */
  readonly control = new KnControl(
    ValidatorFunctions.minLength(4, 'Too short'),
    null,
    null,
    'from the start',
  );
  readonly values: (string | undefined)[] = [];
}

describe('kn-password-advanced', () => {
  const field = page.getByLabelText('Password');
  const warning = page.getByText(CommonTK.CreatePasswordErrorPwnedPassword);
  const generate = page.getByTitle(CommonTK.CreatePasswordActionGeneratePassword);

  async function open() {
    const markdown = { provide: MarkdownProvider, useValue: { render: (text: string) => text } };
    TestBed.configureTestingModule({ providers: [provideTranslateService(), markdown] });
    // The spy must stand before the component is created, so that no question reaches the real
    // lookup.
    const hasBeenPwned = vi.spyOn(TestBed.inject(PasswordService), 'hasBeenPwned').mockResolvedValue(false);
    const fixture = TestBed.createComponent(PasswordPage);
    await fixture.whenStable();
    // The spread copies references, so tests see later changes of `control` and `values`.
    return { ...fixture.componentInstance, hasBeenPwned };
  }

  it('asks about a valid password once typing pauses, and warns of a breached one', async () => {
    const { hasBeenPwned } = await open();
    hasBeenPwned.mockImplementation(async (password) => password === 'harbour');
    await userEvent.fill(field, 'abc');
    // Longer than the pause, so `abc` gets as far as the validity check and is dropped there.
    await new Promise((resolve) => setTimeout(resolve, 350));
    await userEvent.clear(field);
    await userEvent.type(field, 'harbour');
    await expect.element(warning).toBeVisible();
    // `harb` is valid too, but each further key restarts the pause, so only the whole word is
    // asked about.
    expect(hasBeenPwned.mock.calls).toEqual([['harbour']]);
    await userEvent.type(field, 's');
    await expect.element(warning).not.toBeInTheDocument();
  });

  it('never asks about an empty password', async () => {
    const { hasBeenPwned } = await open();
    await userEvent.clear(field);
    // Without this wait the expectation would hold merely because the pause had not ended.
    await new Promise((resolve) => setTimeout(resolve, 350));
    expect(hasBeenPwned).not.toHaveBeenCalled();
  });

  it('drops an answer about a password that has left the field', async () => {
    const { control, hasBeenPwned } = await open();
    // Held open, so that the password can change between question and answer.
    const answer = Promise.withResolvers<boolean>();
    hasBeenPwned.mockReturnValue(answer.promise);
    await userEvent.fill(field, 'harbour');
    await expect.poll(() => hasBeenPwned).toHaveBeenCalled();
    control.setValue('lighthouse');
    answer.resolve(true);
    // Enough for the answer to arrive, but shorter than the pause: a question about `lighthouse`
    // would get the same `true` and raise the warning.
    await new Promise((resolve) => setTimeout(resolve, 50));
    expect(warning.elements()).toEqual([]);
    // The breached text is still remembered, so the comparison holds again without a new answer.
    control.setValue('harbour');
    await expect.element(warning).toBeVisible();
  });

  it('generates a password at once where it can be changed, and warns of a breached one', async () => {
    const { control, values, hasBeenPwned } = await open();
    hasBeenPwned.mockResolvedValue(true);
    await generate.click();
    expect(control.value).toMatch(/^[A-Za-z0-9]{21}$/);
    // A single entry in `values` shows that generating emits once.
    expect([control.touched, control.dirty, values]).toEqual([true, true, [control.value]]);
    await expect.element(warning).toBeVisible();
    control.disable();
    await expect.element(generate).not.toBeInTheDocument();
    await expect.element(page.getByTitle(SharedTermsTK.ActionCopy)).toBeVisible();
  });
});
