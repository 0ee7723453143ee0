/*
 * Puts an input of a given type on a small test page, beside a button that can take the focus and
 * a modal container for what the input opens. openInput hands the type and the first inputs to the
 * page before it waits, because the outlet has an instance to give only once the page is drawn.
 * What comes back lets a test bind more inputs and read the reported values in their order.
 */
import { NgComponentOutlet } from '@angular/common';
import { Component, Type, signal, viewChild } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { KnControlValueAccessor } from '@library/controls/kn-control-value-accessor';
import { ModalContainer } from '@library/kit/modal/modal-container/modal-container';

type Inputs = Record<string, unknown>;

@Component({
  imports: [ModalContainer, NgComponentOutlet],
  template: `
    <ng-container *ngComponentOutlet="type; inputs: inputs()" />
    <button type="button">Elsewhere</button>
    <kn-modal-container />
  `,
  host: { style: 'display: block; padding: 1rem' },
})
class InputPage {
  type!: Type<KnControlValueAccessor>;
  readonly inputs = signal<Inputs>({});
  readonly outlet = viewChild.required<NgComponentOutlet<KnControlValueAccessor>>(NgComponentOutlet);
}

/** Shows an input on a page where its lists and pickers can open, and notes what it reports. */
export async function openInput<Input extends KnControlValueAccessor>(
  type: Type<Input>,
  inputs: Inputs = {},
) {
  const fixture = TestBed.createComponent(InputPage);
  const page = fixture.componentInstance;
  page.type = type;
  // Adds to what is bound already: after openInput(type, { a: 1 }), bind({ b: 2 }) leaves both a
  // and b set.
  const bind = (more: Inputs) => page.inputs.update((bound) => ({ ...bound, ...more }));
  bind(inputs);
  await fixture.whenStable();
  const input = page.outlet().componentInstance as Input;
  // Values reported while the page was first drawn are not in here, as the subscription starts
  // after that.
  const reported: unknown[] = [];
  input.valueChange?.subscribe((value) => reported.push(value));
  return { fixture, bind, input, reported };
}
