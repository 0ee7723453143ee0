/*
 * Clicks at three places around two fields and checks where the focus lands.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { page } from 'vitest/browser';
import { ClickFocus } from './click-focus';

@Component({
  selector: 'kn-test-host',
  imports: [ClickFocus],
  template: `
    <div onclickFocus style="padding: 2rem">
      <span>Title</span>
      <div style="padding: 1rem"><input aria-label="Name" /><textarea aria-label="Notes"></textarea></div>
    </div>
  `,
})
class TestHost {}

it('leads a click beside a field into it, and a click on other text nowhere', async () => {
  TestBed.createComponent(TestHost);
  // The title is the element hit, and it holds no field.
  await page.getByText('Title').click();
  await expect.element(page.getByLabelText('Name')).not.toHaveFocus();
  await page.getByLabelText('Notes').click();
  await expect.element(page.getByLabelText('Notes')).toHaveFocus();
  // Called on the outer element itself, so that it is the target and not a child under the
  // pointer. Its first field then takes the focus from 'Notes'.
  page.getByText('Title').element().parentElement!.click();
  await expect.element(page.getByLabelText('Name')).toHaveFocus();
});
