/*
 * Walks through a small table of routes and reads the shell's title after each step. The
 * navigation structure holds a single node, 5, which can be published again under another name.
 * The steps build on each other, since a title depends on the page and the title before it.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { ShellNavigationService } from '@app/content/navigation/navigation-service';
import { NodeOutlet } from '@app/content/navigation/node-outlet';
import { Authentication } from '@app/core/session/auth-service';
import { ShellService } from '@app/core/shell/shell-service';
import { startCore } from '@app/core/testing/start-core';
import { StructureNodeType, UserInfo } from '@sdk';
import { PageTitle } from './page-title';

@Component({ template: '' })
class Screen {}

/**
 * The list below has no title of its own, so the title must come from a route above the innermost
 * one.
 */
const titled = (path: string, titleTranslationKey: string) => ({
  path,
  data: { titleTranslationKey },
  children: [{ path: 'list', component: Screen }],
});

it('names the page: by its node, its innermost route, its screen or its project', async () => {
  const routes = [
    { path: 'n/:nodeId', component: NodeOutlet, children: [titled('dashboard', 'route_title')] },
    { path: 'users', children: [titled('new', 'new_title')], data: { titleTranslationKey: 'users_title' } },
    { path: '**', component: Screen },
  ];
  startCore({ routes });
  TestBed.inject(Authentication).userInfo = { id: '1', username: 'ivo', roles: [] as string[] } as UserInfo;
  const navigation = TestBed.inject(ShellNavigationService);
  const node = { nodeId: '5', type: StructureNodeType.Dashboard, name: 'Incidents' };
  // Replaces the whole structure, as a new publication does; only the name of node 5 differs.
  const publish = (name: string) =>
    (navigation.structure = { nodeId: '0', type: StructureNodeType.Empty, children: [{ ...node, name }] });
  publish('Incidents');
  navigation.init();
  TestBed.inject(PageTitle).follow();
  const shell = TestBed.inject(ShellService);
  const titleOf = async (address: string) => {
    await TestBed.inject(Router).navigateByUrl(address);
    return shell.title;
  };

  // The node's name wins over the route_title of its child route.
  expect(await titleOf('/n/5/dashboard/list')).toBe('Incidents');
  expect(await titleOf('/users/new/list')).toBe('new_title');
  expect(await titleOf('/claims')).toBe('Korvane');
  shell.setTitle('Claims of this year');
  // Without its parameters the path is still /claims, so the title set by the screen stays.
  expect(await titleOf('/claims;sort=date')).toBe('Claims of this year');
  // The way back from a record to the list that was searched for it.
  await titleOf('/n/5/dashboard;q=crane/list');
  shell.setTitle('Crane 7');
  // The path went from /n/5/dashboard/list to /n/5/dashboard, which is another page, so the
  // record's title gives way to the node's name.
  expect(await titleOf('/n/5/dashboard;q=crane')).toBe('Incidents');
  publish('Accidents');
  // The title was still the node's former name, so it follows the new one.
  expect(shell.title).toBe('Accidents');
  shell.setTitle('Crane 7');
  publish('Incidents');
  // This title came from the screen and differs from the node's name, so the renaming leaves it
  // alone.
  expect(shell.title).toBe('Crane 7');
});
