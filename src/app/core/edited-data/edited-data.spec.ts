/*
 * Plays two screens against the one service they share, to show that its answer covers both of
 * them.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { EditedData } from './edited-data';
import { EditedDataService } from './edited-data-service';

@Component({ template: '' })
class Screen extends EditedData {}

it('knows of unsaved changes until every screen has saved them or is gone', () => {
  const [first, second] = [TestBed.createComponent(Screen), TestBed.createComponent(Screen)];
  const service = TestBed.inject(EditedDataService);
  first.componentInstance.edited = true;
  second.componentInstance.edited = true;
  first.componentInstance.edited = false;
  expect([first.componentInstance.edited, service.edited]).toEqual([false, true]);
  // The second screen is still edited here: destroying it runs the callback from the base
  // constructor, which takes the last entry out of the service.
  second.destroy();
  expect(service.edited).toBe(false);
  // The cast only gets past the compiler; the setter checks at run time and throws before the
  // service hears of the value.
  expect(() => (first.componentInstance.edited = 1 as unknown as boolean)).toThrow('must be Boolean');
});
