/*
 * Tests the new-password form through a page that gives it a control and collects the values it
 * reports. `open` sets the configuration and a first value, stubs the breach check and waits until
 * the form is drawn. The tests then work from both ends, typing into the fields or writing to the
 * control, and check that the other end follows. Validity is read from the form's inner controls,
 * since the outer control doesn't tell it.
 */
import { Component, signal, viewChild } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { KnControl } from '@library/controls/kn-control';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { MarkdownProvider } from '@library/kit/markdown/markdown-provider';
import { provideTranslateService } from '@ngx-translate/core';
import { page, userEvent } from 'vitest/browser';
import { PasswordService } from '../password/password-service';
import { CreatePassword } from './create-password';
import { CreatePasswordConfig, CreatePasswordValue } from './create-password-config';

const all: CreatePasswordConfig = {
  isRequired: true,
  showOldPassword: true,
  showChangePasswordOnNextLogin: true,
  showStrengthIndicator: true,
  canGenerate: true,
  canCopy: true,
};

@Component({
  selector: 'kn-create-password-page',
  imports: [CreatePassword],
  template: `
    <kn-create-password
      [config]="config"
      [control]="control"
      [submitted]="submitted()"
      (valueChange)="values.push($event)"
    />
  `,
})
class CreatePasswordPage {
  /**
   * A plain field, not a signal: it must be set before the page is first drawn, as the form reads
   * it only once.
   */
  config = all;
  readonly control = new KnControl();
  /**
   * Null stands for a page that says nothing about submitting.
   */
  readonly submitted = signal<boolean | null>(null);
  readonly values: (CreatePasswordValue | undefined)[] = [];
  readonly form = viewChild.required(CreatePassword);
}

describe('kn-create-password', () => {
  const old = page.getByLabelText(CommonTK.CreatePasswordLabelOldPassword);
  const password = page.getByLabelText(CommonTK.CreatePasswordLabelNewPassword);
  const generate = page.getByTitle(CommonTK.CreatePasswordActionGeneratePassword);
  const missing = page.getByText(SharedTermsTK.ValidatorValueRequired);

  async function open(config = all, value: CreatePasswordValue | null = null) {
    const markdown = { provide: MarkdownProvider, useValue: { render: (text: string) => text } };
    TestBed.configureTestingModule({ providers: [provideTranslateService(), markdown] });
    // No password counts as breached unless a test says so, and none is sent over the network.
    vi.spyOn(TestBed.inject(PasswordService), 'hasBeenPwned').mockResolvedValue(false);
    const fixture = TestBed.createComponent(CreatePasswordPage);
    fixture.componentInstance.config = config;
    fixture.componentInstance.control.setValue(value);
    await fixture.whenStable();
    return fixture.componentInstance;
  }

  // The rows stand on both sides of each limit: 11 and 12, 256 and 257. An empty text gets the
  // message for a missing value, not the one for a short password.
  it.each([
    ['', SharedTermsTK.ValidatorValueRequired],
    ['a'.repeat(11), CommonTK.CreatePasswordErrorMinLength12],
    ['a'.repeat(12), undefined],
    ['a'.repeat(256), undefined],
    ['a'.repeat(257), CommonTK.CreatePasswordErrorMaxLength256],
  ])('takes passwords of 12 to 256 characters: "%s"', async (text, message) => {
    const { passwordControl } = (await open()).form();
    passwordControl.setValue(text);
    expect(passwordControl.errors?.['message']).toBe(message);
  });

  it('asks for the old password once there is a new one', async () => {
    const { form, submitted } = await open();
    submitted.set(true);
    await expect.element(missing).toBeVisible();
    // The old password isn't asked for yet, so the visible message belongs to the new one alone.
    expect(form().oldPasswordControl!.valid).toBe(true);
    await userEvent.fill(password, 'north harbour');
    // Nobody touched the old field: the change of the new password alone had it checked again.
    expect(form().oldPasswordControl!.valid).toBe(false);
    // Four characters are enough, as the limits on length hold for the new password only.
    await userEvent.fill(old, 'quay');
    await expect.element(missing).not.toBeInTheDocument();
    expect(form().groupControl.valid).toBe(true);
  });

  it('reports all its members, also those that it does not show', async () => {
    // Nothing is switched on, so only the new password has a control. Its seven characters are too
    // few, yet the value is handed out: an invalid one isn't held back.
    const { control, values } = await open({});
    await userEvent.fill(password, 'harbour');
    const value = { oldPassword: undefined, password: 'harbour', changePasswordOnNextLogin: undefined };
    // The strict comparison tells a member that is undefined from one that is missing, so all
    // three must be there.
    expect(values).toStrictEqual([value]);
    expect(control.value).toStrictEqual(value);
    expect(page.getByRole('button').all()).toHaveLength(1);
  });

  it('shows a value that is written later, and forgets all when it is taken away', async () => {
    const { control } = await open();
    control.setValue({ oldPassword: 'quay', password: 'north harbour' });
    await expect.element(password).toHaveValue('north harbour');
    await expect.element(old).toHaveValue('quay');
    // Resetting leaves the control without a value, which must empty the fields that were filled
    // from it.
    control.reset();
    await expect.element(password).toHaveValue('');
    await expect.element(old).toHaveValue('');
  });

  it('follows its control when that is disabled or enabled later', async () => {
    const { control } = await open();
    // Disabled from outside after drawing, so the form has to pass the state on to its inner
    // controls. The button for generating goes away as long as nothing may be entered.
    control.disable();
    await expect.element(password).toBeDisabled();
    await expect.element(generate).not.toBeInTheDocument();
    control.enable();
    await expect.element(password).toBeEnabled();
    await expect.element(generate).toBeVisible();
  });

  it('generates a password that can be read', async () => {
    const { control } = await open();
    await generate.click();
    await expect.element(password).toHaveValue(expect.stringMatching(/^\w{21}$/));
    // A password field would hide its text; the type shows that the generated password is
    // readable.
    await expect.element(password).toHaveAttribute('type', 'text');
    expect(control.value.password).toHaveLength(21);
  });

  it('warns of a breached password', async () => {
    await open();
    // Replaces the answer that `open` has set, before the first key is typed.
    const hasBeenPwned = vi.spyOn(TestBed.inject(PasswordService), 'hasBeenPwned').mockResolvedValue(true);
    await userEvent.type(password, 'north harbour');
    await expect.element(page.getByText(CommonTK.CreatePasswordErrorPwnedPassword)).toBeVisible();
    // Only the last call counts: parts of the password may have been checked while it was being
    // typed.
    expect(hasBeenPwned).toHaveBeenLastCalledWith('north harbour');
  });
});
