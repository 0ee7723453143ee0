/*
 * Renders a trail of three crumbs and checks which become links, and to what address.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { Breadcrumb, Breadcrumbs } from './breadcrumbs';

@Component({
  selector: 'kn-test-host',
  imports: [Breadcrumbs],
  template: `<kn-breadcrumbs [breadcrumbs]="breadcrumbs" />`,
})
class TestHost {
  /**
   * One crumb for each case: an address with parameters, no address, and a last one whose address
   * must be ignored.
   */
  readonly breadcrumbs: Breadcrumb[] = [
    { name: 'Tables', urlSegments: ['/tables'], queryParams: { page: 2 } },
    { name: 'Archive' },
    { name: 'Report', urlSegments: ['/report'] },
  ];
}

it('links the pages above, not the page itself', () => {
  // `RouterLink` needs a router to build its addresses; no routes are needed, as nothing
  // navigates.
  TestBed.configureTestingModule({ providers: [provideRouter([])] });
  const fixture = TestBed.createComponent(TestHost);
  fixture.detectChanges();
  const crumbs: Element[] = [...fixture.nativeElement.querySelectorAll('.crumb')];
  expect(
    crumbs.map((crumb) => [crumb.textContent.trim(), crumb.querySelector('a')?.getAttribute('href')]),
  ).toEqual([
    ['Tables', '/tables?page=2'],
    ['Archive', undefined],
    ['Report', undefined],
  ]);
});
