/*
 * Drives the router through the guards of navigation nodes and compares where it ends up. The
 * first test covers which address each kind of node leads to, the second when the present screen
 * is asked whether it may be left. Both replace `ProjectStructure` by a stub that settles at once,
 * and set the user and the navigation before the first address is opened.
 */
import { Location } from '@angular/common';
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { ShellNavigationService } from '@app/content/navigation/navigation-service';
import { ProjectStructure, StructureState } from '@app/content/navigation/project-structure';
import { EditedDataService } from '@app/core/edited-data/edited-data-service';
import { Authentication } from '@app/core/session/auth-service';
import { startCore } from '@app/core/testing/start-core';
import { ToastService } from '@library/kit/toast/toast.service';
import { StructureNodeType, UserInfo } from '@sdk';
import { nodeAheadGuard, nodeGuard } from './navigation-guards';

@Component({ template: '' })
class Screen {}

const { Custom, Dashboard, Empty } = StructureNodeType;

// Node 5 holds the content `register`, so `/n/5/custom/other` is corrected to it, while deeper
// addresses such as `/22` stay. Node 6 has nothing to show and leads home, node 7 is closed to the
// user's role, and node 8 does not exist. The third value is what the structure settles to,
// 'published' if left out.
it.each<[string, string, StructureState?]>([
  ['/n/5', '/n/5/custom/register'],
  ['/n/5/custom/register', '/n/5/custom/register'],
  ['/n/5/custom/register/22', '/n/5/custom/register/22'],
  ['/n/5/custom/other', '/n/5/custom/register'],
  ['/n/5/record/22', '/n/5/record/22'],
  ['/n/6', '/'],
  ['/n/7/dashboard', '/error;type=3'],
  ['/n/8', '/error;type=4'],
  ['/n/8/dashboard', '/error;type=5', 'failed'],
])('%s opens %s', async (address, expected, answer = 'published') => {
  // A route that names its content type is let through below the node, although the node itself
  // holds something else: `/n/5/record/22` stays as it is.
  const children = [
    { path: 'record/:id', component: Screen, data: { contentType: 'Form' } },
    { path: '**', component: Screen },
  ];
  const routes = [
    { path: 'n/:nodeId', canActivate: [nodeGuard], children },
    { path: '**', component: Screen },
  ];
  const structure = { settle: async () => answer };
  startCore({ routes, providers: [{ provide: ProjectStructure, useValue: structure }] });
  vi.spyOn(console, 'log').mockReturnValue();
  TestBed.inject(Authentication).userInfo = { id: '1', username: 'ivo', roles: ['Inspector'] } as UserInfo;
  const navigation = TestBed.inject(ShellNavigationService);
  const nodes = [
    { nodeId: '5', type: Custom, definitionIdentifier: 'register' },
    { nodeId: '6', type: Empty },
    { nodeId: '7', type: Dashboard, roles: 'Supervisor' },
  ];
  navigation.structure = { nodeId: '0', type: Empty, children: nodes };
  await TestBed.inject(Router).navigateByUrl(address);
  expect(TestBed.inject(Router).url).toBe(expected);
  // `Location` gives an empty path for the root, hence the slash. When the structure failed to
  // load, the error page shows but the address asked for stays in place.
  expect(TestBed.inject(Location).path() || '/').toBe(answer === 'failed' ? address : expected);
  expect(navigation.current).toBe(expected.startsWith('/n/5') ? nodes[0] : null);
});

it('asks once before it leaves, and stays where the address leads nowhere', async () => {
  // One spy serves all routes, so its count covers every departure in this test.
  const ask = vi.fn(() => true);
  const screen = { component: Screen, canDeactivate: [ask] };
  const children = [{ path: '**', ...screen }];
  const structure = { settle: async () => 'published' };
  startCore({
    routes: [
      { path: 'form', ...screen },
      { path: 'n/:nodeId', canMatch: [nodeAheadGuard], canActivate: [nodeGuard], children },
      { path: '**', ...screen },
    ],
    providers: [{ provide: ProjectStructure, useValue: structure }],
  });
  vi.spyOn(console, 'log').mockReturnValue();
  TestBed.inject(Authentication).userInfo = { id: '1', username: 'ivo' } as UserInfo;
  const node = { nodeId: '5', type: Custom, definitionIdentifier: 'register' };
  const navigation = TestBed.inject(ShellNavigationService);
  navigation.structure = { nodeId: '0', type: Empty, children: [node] };
  const router = TestBed.inject(Router);
  await router.navigateByUrl('/form');
  TestBed.inject(EditedDataService).setEditedStatus(screen, true);

  // The node is unknown, so the match guard turns the navigation down before any screen is asked:
  // the address stays, and a toast tells the user.
  await router.navigateByUrl('/n/8');
  expect([router.url, TestBed.inject(Location).path()]).toEqual(['/form', '/form']);
  expect(TestBed.inject(ToastService).toasts()).toHaveLength(1);
  expect(ask).not.toHaveBeenCalled();
  await router.navigateByUrl('/n/5');
  expect(router.url).toBe('/n/5/custom/register');
  // The redirect from `/n/5` to its content starts a second navigation, which must not ask again.
  expect(ask).toHaveBeenCalledOnce();

  // The page behind has been withdrawn meanwhile.
  await router.navigateByUrl('/form');
  navigation.structure = { nodeId: '0', type: Empty };
  // The router follows the history only while it listens; otherwise going back would change the
  // location and leave the router where it was.
  router.setUpLocationChangeListener();
  TestBed.inject(Location).back();
  // Going back returns no promise to wait for, so the address is polled.
  await expect.poll(() => router.url).toBe('/error;type=4');
  // Once each for leaving the form, leaving the node and going back.
  expect(ask).toHaveBeenCalledTimes(3);
});
