/*
 * Opens a screen in a test the way the app's open functions expect, within an injection context,
 * and renders it beside a modal container.
 */
import { NgComponentOutlet } from '@angular/common';
import { Component, Injector, input, runInInjectionContext } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { ContentOptions, ContentScreen } from '@app/content/node/content-screen';
import { OpenContent } from '@app/content/node/content-kinds';
import { ModalContainer } from '@library/kit/modal/modal-container/modal-container';

@Component({
  imports: [ModalContainer, NgComponentOutlet],
  template: `
    <ng-container *ngComponentOutlet="screen().component; inputs: $any(screen().inputs)" />
    <kn-modal-container />
  `,
})
class Host {
  readonly screen = input.required<ContentScreen>();
}

/** Answers how often the screen has sent the user elsewhere. */
export async function showScreen(open: OpenContent, options: ContentOptions = {}): Promise<() => number> {
  // The spy is set before opening, so that navigation during the opening counts too. It resolves
  // to true without going anywhere.
  const left = vi.spyOn(TestBed.inject(Router), 'navigate').mockResolvedValue(true);
  const screen = await runInInjectionContext(TestBed.inject(Injector), () => open(options));
  const fixture = TestBed.createComponent(Host);
  fixture.componentRef.setInput('screen', screen);
  await fixture.whenStable();
  // A function and not a number, so that a test can ask again after each step.
  return () => left.mock.calls.length;
}
