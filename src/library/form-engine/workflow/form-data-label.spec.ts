/*
 * Puts three records one after another into a single rendered host and reads back the text of the
 * labelled element.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormData } from '@sdk';
import { FormDataLabel } from './form-data-label';

@Component({
  selector: 'kn-test-host',
  imports: [FormDataLabel],
  template: '<small formDataLabel [formData]="record()">new</small>',
})
class TestHost {
  readonly record = signal<FormData>({ _state: 'Start' });
}

it('labels a record with its number and its state, a new one not at all', async () => {
  const fixture = TestBed.createComponent(TestHost);
  const label = async (record: FormData) => {
    fixture.componentInstance.record.set(record);
    await fixture.whenStable();
    return fixture.nativeElement.textContent;
  };
  // This case has to come first: an empty label writes nothing, so 'new' is still there only while
  // no earlier record has replaced it.
  expect(await label({ _state: 'Start' })).toBe('new');
  expect(await label({ _state: 'Start', _seqId: 'INS-7' })).toBe('(INS-7)');
  expect(await label({ _state: 'Done', _seqId: 'INS-7' })).toBe('(INS-7 - Done)');
});
