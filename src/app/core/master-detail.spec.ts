/*
 * Runs the directive through real navigations, on a list whose host holds a button and the outlet
 * for a child route. Opening /list/7 has to mark the host, and going back to /list has to unmark
 * it and focus the button again.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { RouterOutlet, provideRouter } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { MasterDetail } from './master-detail';

/**
 * The tabindex lets a script focus the main element. As that encloses the host, the directive
 * takes the focus for its own to return.
 */
@Component({
  imports: [MasterDetail, RouterOutlet],
  template: `<main tabindex="-1">
    <div knMasterDetail><button>Row</button><router-outlet /></div>
  </main>`,
})
class List {}

@Component({ template: 'Detail' })
class Detail {}

it('marks a list while a detail is open beside it, and returns the focus', async () => {
  const children = [{ path: ':id', component: Detail }];
  TestBed.configureTestingModule({
    providers: [provideRouter([{ path: 'list', component: List, children }])],
  });
  const harness = await RouterTestingHarness.create('/list');
  const classes = harness.routeNativeElement!.querySelector('div')!.classList;
  expect(classes).not.toContain('kn-beneath');
  const row = harness.routeNativeElement!.querySelector('button')!;
  row.focus();
  await harness.navigateByUrl('/list/7');
  expect(classes).toContain('kn-beneath');
  // As the frame leaves it on each new page.
  harness.routeNativeElement!.querySelector('main')!.focus();
  await harness.navigateByUrl('/list');
  expect(classes).not.toContain('kn-beneath');
  expect(document.activeElement).toBe(row);
});
