/*
 * Tests that the textarea grows and shrinks with its text, and that its key presses don't reach
 * the elements around it. The page fixes the line height at 24px to make heights predictable, and
 * collects in keys each keydown that bubbles up to the wrapper.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { KnControl } from '@library/controls/kn-control';
import { page, userEvent } from 'vitest/browser';
import { Textarea } from './textarea';

@Component({
  selector: 'kn-textarea-page',
  imports: [Textarea],
  template: `
    <div role="none" (keydown)="keys.push($event.key)">
      <kn-textarea label="Notes" [control]="control" />
    </div>
  `,
  styles: ':host { display: block; line-height: 24px; }',
})
class TextareaPage {
  readonly control = new KnControl();
  readonly keys: string[] = [];
}

describe('kn-textarea', () => {
  const field = page.getByLabelText('Notes');
  const height = () => field.element().clientHeight;

  it('is as high as its text', async () => {
    const { control } = TestBed.createComponent(TextareaPage).componentInstance;
    await expect.element(field).toBeVisible();
    const empty = height();
    control.setValue('line\n'.repeat(9));
    // Nine line breaks make ten lines, the last one empty, so the field needs at least 240px.
    await expect.poll(() => height()).toBeGreaterThanOrEqual(10 * 24);
    expect(field.element().scrollHeight).toBe(height());
    control.setValue('');
    await expect.poll(() => height()).toBe(empty);
  });

  it('keeps its keys to itself', async () => {
    const { control, keys } = TestBed.createComponent(TextareaPage).componentInstance;
    await userEvent.type(field, 'a{Enter}b');
    expect(control.value).toBe('a\nb');
    // The three presses did change the value, so an empty list means that they were stopped on
    // their way up.
    expect(keys).toEqual([]);
  });
});
