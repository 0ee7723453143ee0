/*
 * Sends the router to eight addresses and checks where it ends up and which node is then current.
 * The structure and the user's roles are put in place before the navigation, because nodeGuard
 * looks both up while it runs.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { ShellNavigationService } from '@app/content/navigation/navigation-service';
import { Authentication } from '@app/core/session/auth-service';
import { startCore } from '@app/core/testing/start-core';
import { StructureNodeType, UserInfo } from '@sdk';
import { nodeGuard } from './node-guard';

@Component({ template: '' })
class Screen {}

const { Custom, Dashboard, Empty } = StructureNodeType;

// The guard compares no more segments than the node's own commands have, so a trailing 22 passes,
// while "other" in place of "register" is rerouted.
it.each([
  ['/n/5', '/n/5/custom/register'],
  ['/n/5/custom/register', '/n/5/custom/register'],
  ['/n/5/custom/register/22', '/n/5/custom/register/22'],
  ['/n/5/custom/other', '/n/5/custom/register'],
  ['/n/5/record/22', '/n/5/record/22'],
  ['/n/6', '/'],
  ['/n/7/dashboard', '/error;type=3'],
  ['/n/8', '/error;type=4'],
])('%s opens %s', async (address, expected) => {
  // The record route carries a contentType, which keeps /n/5/record/22 from being rerouted to the
  // node's own page.
  const children = [
    { path: 'record/:id', component: Screen, data: { contentType: 'Form' } },
    { path: '**', component: Screen },
  ];
  const routes = [
    { path: 'n/:nodeId', canActivate: [nodeGuard], children },
    { path: '**', component: Screen },
  ];
  startCore({ routes });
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
  // Refusals and the way back to the home page leave current at null.
  expect(navigation.current).toBe(expected.startsWith('/n/5') ? nodes[0] : null);
});
