/*
 * Tests that the directive draws an input for each type, passes on the members and carries the
 * value both ways. TestFilter draws three templates from one loop and gives only the first, the
 * number, a link to its value signal. The test changes the hint and the value after the inputs
 * were created, so it also shows that the bindings stay live.
 */
import { Component, inputBinding, outputBinding, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { FieldType } from '@sdk';
import { page, userEvent } from 'vitest/browser';
import { ValueInput } from './value-input';

/** As a filter uses it: its kind decides between a number, a date and others. */
@Component({
  selector: 'kn-test-filter',
  imports: [ValueInput],
  template: `
    @for (type of types; track type) {
      <ng-template
        [knValueInput]="type"
        [members]="{ label: type, placeholder: hint() }"
        [link]="type === types[0] ? link : {}"
      >
        @if (hint()) {
          <span>({{ hint() }})</span>
          <button type="button" actions>Call</button>
        }
      </ng-template>
    }
  `,
})
class TestFilter {
  /**
   * Repeat has no entry in valueInputs, so its template must leave nothing on the page.
   */
  readonly types = [FieldType.Number, FieldType.Phone, FieldType.Repeat];
  /**
   * Not empty at the start, because the content is sorted into its slots once, when the input is
   * created.
   */
  readonly hint = signal('any');
  readonly value = signal<unknown>(undefined);
  readonly link = {
    bindings: [
      inputBinding('value', this.value),
      outputBinding('valueChange', (value) => this.value.set(value)),
    ],
  };
}

it('edits a value of each type by its own input, set up by what the page says', async () => {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const { hint, value } = TestBed.createComponent(TestFilter).componentInstance;
  const number = page.getByRole('spinbutton', { name: 'Number' });
  hint.set('all');
  await expect.element(number).toHaveAttribute('placeholder', 'all');
  const parts = [...document.querySelectorAll('.kn-input > *')].map((part) => part.textContent);
  // Two parts come from the number and two from the phone; Repeat adds none.
  expect(parts).toEqual(['Number(all)', '', 'Phone(all)', 'Call']);
  await userEvent.fill(number, '7');
  expect(value()).toBe(7);
  // The way back: the line before went from the field to the signal, this goes from the signal to
  // the field.
  value.set(8);
  await expect.element(number).toHaveValue('8');
  await expect.element(page.getByRole('textbox', { name: 'Phone' })).toBeVisible();
});
