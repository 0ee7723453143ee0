/*
 * Checks that a link becomes a router link only if the application has a screen for its content
 * type, and otherwise keeps the display of the base class.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { DataType, LinkContentType } from '@sdk';
import { ContentKinds } from './node/content-kinds';
import { ShellDataDisplayService } from './shell-data-display-service';

const { Form, Page, Url } = LinkContentType;

it.each([
  [Form, { label: 'Home', routerLink: ['/', 'p1'] }],
  [Page, 'Home'],
  [Url, { label: 'Home', href: 'p1', displayAsLink: true, target: '_blank' }],
])('a link to a %s leads where the application can show it', (type, expected) => {
  // Only the key is looked up and the loader is not called, so one that rejects will do. Page has
  // no key here, which is why its link shrinks to the bare label.
  const kinds: ContentKinds = { Form: () => Promise.reject(new Error()) };
  TestBed.configureTestingModule({
    providers: [provideTranslateService(), { provide: ContentKinds, useValue: kinds }],
  });
  const info = { type: DataType.Link, hideType: true };
  const link = { type, id: 'p1', label: 'Home' };
  expect(TestBed.inject(ShellDataDisplayService).displayAsDataDisplayValue(link, info)).toEqual(expected);
});
