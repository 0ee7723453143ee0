/*
 * Checks in a hand-made form that the focus lands in the field of the first message that has text.
 */
import { Injector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { goToFirstError } from './first-error';

it('leads to the field that is wrong, past the button that explains it', () => {
  const page = document.createElement('form');
  page.innerHTML = `
    <div class="kn-input"><input /><p class="kn-error"></p></div>
    <div class="kn-input"><button>?</button><input id="wrong" /><p class="kn-error">Taken</p></div>`;
  document.body.append(page);
  goToFirstError(page, TestBed.inject(Injector));
  // goToFirstError acts only after the next render, which tick brings about.
  TestBed.tick();
  expect(document.activeElement?.id).toBe('wrong');
  page.remove();
});
