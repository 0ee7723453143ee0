/*
 * Runs the menu against a small project and a real router, and reads the result as a user would,
 * by links, buttons and their ARIA states. The first test covers what is listed and where it
 * leads, the second how the current place is marked. Both start from the same structure and user.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { ShellNavigationService } from '@app/content/navigation/navigation-service';
import { NodeOutlet } from '@app/content/navigation/node-outlet';
import { ContentKinds } from '@app/content/node/content-kinds';
import { ShellTK } from '@app/core/dictionaries/shell';
import { Authentication } from '@app/core/session/auth-service';
import { forgetVisits, startCore } from '@app/core/testing/start-core';
import { StructureNode, StructureNodeType, UserInfo } from '@sdk';
import { page } from 'vitest/browser';
import { Nav } from './nav';

const { Dashboard, Empty, Link } = StructureNodeType;

@Component({ template: '' })
class Screen {}

/**
 * The wildcard below a node takes whatever follows its id, such as "dashboard" in
 * "/n/2/dashboard".
 */
const routes = [
  { path: '', pathMatch: 'full' as const, component: Screen },
  { path: 'n/:nodeId', component: NodeOutlet, children: [{ path: '**', component: Screen }] },
];

/**
 * One node for each case: a heading with a screen below it, a heading closed to the user by its
 * role, and a link to elsewhere whose address has no scheme.
 */
const children: StructureNode[] = [
  {
    nodeId: '1',
    type: Empty,
    name: 'Safety',
    children: [{ nodeId: '2', type: Dashboard, name: 'Incidents' }],
  },
  {
    nodeId: '3',
    type: Empty,
    name: 'Audits',
    roles: ['Auditor'],
    children: [{ nodeId: '4', type: Dashboard, name: 'Findings' }],
  },
  { nodeId: '5', type: Link, name: 'Tides', url: 'tides.example' },
];

describe('kh-nav', () => {
  const link = (name: string) => page.getByRole('link', { name });

  async function open(name?: string) {
    forgetVisits();
    startCore({ routes, providers: [{ provide: ContentKinds, useValue: {} }] });
    // An Inspector lacks the role Auditor, so "Audits" must not appear.
    TestBed.inject(Authentication).userInfo = { id: '1', username: 'ivo', roles: ['Inspector'] } as UserInfo;
    const navigation = TestBed.inject(ShellNavigationService);
    // The structure has to be there before init() and before the menu is created. Its root, with
    // the id 0, is what the home entry stands for.
    navigation.structure = { nodeId: '0', type: Empty, name, children };
    navigation.init();
    TestBed.createComponent(Nav);
    await TestBed.inject(Router).navigateByUrl('/');
  }

  it('lists what the user may open, each kind with its way there', async () => {
    await open('Harbour');
    await expect.element(link('Tides')).toHaveAttribute('href', 'http://tides.example');
    await expect.element(page.getByText('Audits')).not.toBeInTheDocument();
    // What lies below a heading cannot be found as a link until the heading is expanded.
    await expect.element(link('Incidents')).not.toBeInTheDocument();
    // All of the heading opens what stands below it.
    await page.getByText('Safety').click({ force: true });
    await expect
      .element(page.getByRole('button', { name: 'Safety' }))
      .toHaveAttribute('aria-expanded', 'true');
    await expect.element(link('Incidents')).toHaveAttribute('href', '/n/2/dashboard');
  });

  it('shows where the user is', async () => {
    // Opened without a project name, so the home entry is found by the key of its general label.
    await open();
    await expect.element(link(ShellTK.MenuLinkHomeLabel)).toHaveAttribute('aria-current', 'page');
    await page.getByText('Safety').click({ force: true });
    await link('Incidents').click();
    await expect.element(link('Incidents')).toHaveAttribute('aria-current', 'page');
    await expect.element(link(ShellTK.MenuLinkHomeLabel)).not.toHaveAttribute('aria-current');
    // Takes the text of the first entry inside each marked item, since an item also holds those
    // below it.
    const marked = [...document.querySelectorAll('.active-child')].map(
      (entry) => entry.querySelector('.entry')?.textContent,
    );
    // The heading is marked along with the screen that is open below it, in the order of the
    // document.
    expect(marked).toEqual(['Safety', 'Incidents']);
  });
});
