/*
 * Checks a password field inside a small page: hiding and showing the text, the disabled state and
 * the attributes of the native input. The page holds two fields, one with the reveal button and
 * one without, so that each test can compare them. Nothing is translated here, so buttons are
 * found by their translation keys.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { KnControl } from '@library/controls/kn-control';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { provideTranslateService } from '@ngx-translate/core';
import { page, userEvent } from 'vitest/browser';
import { Password } from './password';

@Component({
  selector: 'kn-password-page',
  imports: [Password],
  template: `
    <kn-password id="secret" label="Password" [control]="control" showReveal />
    <kn-password label="Old" autocomplete="current-password" />
  `,
})
class PasswordPage {
  /**
   * Bound to the first field alone; the second one works without a control from the page.
   */
  readonly control = new KnControl();
}

describe('kn-password', () => {
  const field = page.getByLabelText('Password');

  function open() {
    TestBed.configureTestingModule({ providers: [provideTranslateService()] });
    return TestBed.createComponent(PasswordPage).componentInstance;
  }

  it('hides what is typed until asked to show it', async () => {
    const { control } = open();
    await userEvent.type(field, 'harbour');
    expect(control.value).toBe('harbour');
    await expect.element(field).toHaveAttribute('type', 'password');
    await userEvent.click(page.getByTitle(SharedTermsTK.ActionShow));
    await expect.element(field).toHaveAttribute('type', 'text');
    await userEvent.click(page.getByTitle(SharedTermsTK.ActionHide));
    await expect.element(field).toHaveAttribute('type', 'password');
  });

  it('lets a disabled password be looked at, and none where the page does not ask for it', async () => {
    // Disabled before the page is first drawn. The reveal button has to stay usable, as looking
    // changes no value.
    open().control.disable();
    await expect.element(field).toBeDisabled();
    await expect.element(page.getByTitle(SharedTermsTK.ActionShow)).toBeEnabled();
    await expect.element(page.getByLabelText('Old')).toHaveAttribute('type', 'password');
    // One button for two fields: the second doesn't set showReveal.
    expect(page.getByRole('button').all()).toHaveLength(1);
  });

  it('gives its id and its purpose to the native field alone', async () => {
    open();
    await expect.element(field).toHaveAttribute('autocomplete', 'new-password');
    await expect.element(page.getByLabelText('Old')).toHaveAttribute('autocomplete', 'current-password');
    await expect.element(field).toHaveAttribute('autocorrect', 'off');
    // Angular leaves a static id attribute on the host element too, unless the component removes
    // it. With the id there twice, a label or a script could reach the host instead of the input.
    expect([...document.querySelectorAll('#secret')].map(({ localName }) => localName)).toEqual(['input']);
  });
});
