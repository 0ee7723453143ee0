/*
 * Takes a drop menu through three states of its context and checks which actions it offers in
 * each, how one is chosen by keyboard, and where the focus goes afterwards. The modal container
 * stands in the same host, since the menu's list opens as a modal.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { page, userEvent } from 'vitest/browser';
import { ModalContainer } from '../modal/modal-container/modal-container';
import { DropMenu, DropMenuOption } from './drop-menu';

@Component({
  selector: 'kn-test-host',
  imports: [DropMenu, ModalContainer],
  template: `
    <kn-drop-menu
      title="Actions"
      [options]="options"
      [context]="state()"
      (selected)="chosen.push($event.label)"
    />
    <kn-modal-container />
  `,
})
class TestHost {
  /**
   * "sent" lets only Recall through, "draft" lets both through, and "archived" neither.
   */
  readonly state = signal('sent');
  readonly chosen: string[] = [];
  readonly options: DropMenuOption<string>[] = [
    { label: 'Edit', predicate: (state) => state === 'draft' },
    { label: 'Recall', predicate: (state) => state !== 'archived' },
  ];
}

it('offers the actions that apply, and hides without any', async () => {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const { componentInstance: host } = TestBed.createComponent(TestHost);
  const button = page.getByRole('button', { name: 'Actions' });
  // A function, so that each poll reads the page anew while the list opens or closes.
  const items = () =>
    page
      .getByRole('menuitem')
      .elements()
      .map((item) => item.textContent.trim());

  await button.click();
  await expect.poll(items).toEqual(['Recall']);
  // The open list has the focus on its first entry, so Enter presses Recall without any arrow key.
  await userEvent.keyboard('{Enter}');
  await expect.poll(() => host.chosen).toEqual(['Recall']);

  host.state.set('draft');
  await button.click();
  await expect.poll(items).toEqual(['Edit', 'Recall']);
  // Behind the last entry one goes on where the menu was opened.
  await userEvent.keyboard('{Tab}{Tab}');
  await expect.poll(items).toEqual([]);
  await expect.element(button).toHaveFocus();

  host.state.set('archived');
  // The button is still in the DOM, but its host has `display: none`, and a search by role passes
  // over hidden elements.
  await expect.element(button).not.toBeInTheDocument();
});
