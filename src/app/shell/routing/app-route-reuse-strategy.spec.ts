/*
 * Checks through navigations that a screen survives just when its comparison allows it, and that
 * the guards ask just when it does not. A case opens one address, goes on to a second and compares
 * the innermost component instance before and after. A counter raised by the guards tells whether
 * anyone was asked.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { RouteReuseStrategy, RouterOutlet, provideRouter, withRouterConfig } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import {
  AppRouteReuseStrategy,
  ScreenComparison,
  forSameContent,
  forSameNode,
  never,
  whenBuiltAnew,
} from './app-route-reuse-strategy';

@Component({ imports: [RouterOutlet], template: '<router-outlet />' })
class Screen {}

/**
 * Outlives a single case, so it has to be set back before the navigation that counts.
 */
let questions: number;

/**
 * The wildcard child takes the rest of an address, such as a in n/1/a, and follows the router's
 * own rule because it has no comparison.
 */
const screen = (
  path: string,
  keepsScreen?: ScreenComparison,
  children = [{ path: '**', component: Screen }],
) => ({
  path,
  component: Screen,
  canDeactivate: [() => (++questions, true)],
  runGuardsAndResolvers: whenBuiltAnew,
  data: { keepsScreen },
  children,
});

/**
 * The router takes the first match, so new has to come before :id, which would match it too.
 */
const content = [screen('new', forSameContent), screen(':id', forSameContent)];

// From claims;state=open to claims;state=closed the identifier stays claims and neither address
// has a position, so the screen is kept. A query such as utm=1 is no route parameter and leaves
// the address the same.
it.each([
  ['a table whose filters change', 'claims;state=open', 'claims;state=closed', true],
  ['another table', 'claims', 'sites', false],
  ['the same table at another place of its page', 'claims;$module=0', 'claims;$module=1', false],
  ['a new form', 'claims/new;$definition=a;x=1', 'claims/new;$definition=a;x=2', true],
  ['another new form', 'claims/new;$definition=a', 'claims/new;$definition=b', false],
  ['a record in detail', 'claims/9;mode=detail;tab=1', 'claims/9;mode=detail;tab=2', true],
  ['another record', 'claims/9;mode=detail', 'claims/10;mode=detail', false],
  ['a node', 'n/1/a', 'n/1/b', true],
  ['another node', 'n/1/a', 'n/2/a', false],
  ['a document', 'file/1;a=1', 'file/1;a=2', false],
  ['a record of a table at the same address', 'claims/9', 'claims/9?utm=1', true],
  ['a record that a link leads to once more', 'form-data/claims/9', 'form-data/claims/9;utm=1', true],
  ['another record by the same way', 'form-data/claims/9', 'form-data/sites/9', false],
  ['a new record with other answers', 'form-data/claims/new;x=1', 'form-data/claims/new;x=2', false],
])('keeps its screen, or asks before it goes, for %s: %s, %s', async (_, before, after, isKept) => {
  // With emptyOnly a child does not inherit the parameters of a parent that has a component, which
  // is why the comparisons look at the parent as well.
  TestBed.configureTestingModule({
    providers: [
      { provide: RouteReuseStrategy, useExisting: AppRouteReuseStrategy },
      provideRouter(
        [
          screen('n/:nodeId', forSameNode),
          screen('file/:id', never),
          { ...screen('form-data/:bucket/:id', forSameContent), children: [] },
          screen(':identifier', forSameContent, content),
        ],
        withRouterConfig({ paramsInheritanceStrategy: 'emptyOnly' }),
      ),
    ],
  });
  const harness = await RouterTestingHarness.create(before);
  // The last match is the deepest screen. It is looked up again after the navigation, since the
  // instance may be another one by then.
  const innermost = () => harness.fixture.debugElement.queryAll(By.directive(Screen)).at(-1)!;
  const shown = innermost().componentInstance as Screen;
  questions = 0;
  await harness.navigateByUrl(after);
  expect(innermost().componentInstance === shown).toBe(isKept);
  // More than one question is fine, as nested screens have a guard each.
  expect(questions > 0).toBe(!isKept);
});
