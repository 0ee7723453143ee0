/*
 * Checks the navigation service against small trees of nodes: who may open a node, which home page
 * a user gets, which address a node has, and what follows when the router moves. Permissions, user
 * and project are set on the injected services, then a tree is assigned to `structure`, and the
 * answers are read from the service. The last group runs real navigations over the routes below,
 * with the browser's history partly mocked.
 */
import { Location } from '@angular/common';
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router, Routes } from '@angular/router';
import { StoredContext } from '@app/core/context/stored-context';
import { Authentication } from '@app/core/session/auth-service';
import { forgetVisits, startCore } from '@app/core/testing/start-core';
import { ModalService } from '@library/kit/modal/modal.service';
import { ErrorType, PermissionAction, StructureNode, StructureNodeType, UserInfo } from '@sdk';
import { ShellNavigationService } from './navigation-service';
import { NodeOutlet } from './node-outlet';

@Component({ template: '' })
class Screen {}

/**
 * The router takes the first route that matches, so the catch-all has to stay last. "closed"
 * refuses every visit, which gives a navigation that starts but never arrives.
 */
const routes: Routes = [
  { path: 'closed', component: Screen, canActivate: [() => false] },
  { path: 'n/:nodeId', component: NodeOutlet, children: [{ path: '**', component: Screen }] },
  { path: '**', component: Screen },
];

const { List, Read } = PermissionAction;

/**
 * What is passed in `rest` is spread last and wins over the defaults.
 */
const node = (nodeId: string, type: keyof typeof StructureNodeType, rest: Partial<StructureNode> = {}) => ({
  nodeId,
  type: StructureNodeType[type],
  ...rest,
});

/**
 * These are functions because each test has its own injector; a constant would keep the service of
 * an earlier one.
 */
const navigation = () => TestBed.inject(ShellNavigationService);
const auth = () => TestBed.inject(Authentication);

/**
 * Replaces all permissions of the user, so `may()` takes every one away. "forms/f" becomes the
 * path ["projects", "7", "forms", "f"], where 7 has to be the id of the project that `beforeEach`
 * sets.
 */
function may(...permissions: [path: string, ...actions: PermissionAction[]][]): void {
  auth().userPermissions = permissions.map(([path, ...actions]) => ({
    path: `projects/7/${path}`.split('/'),
    actions: actions.map((name) => ({ name })),
  }));
}

/**
 * Puts the children under a root with the id 0 and gives back the same objects, so that a test can
 * compare by identity.
 */
function publish(...children: StructureNode[]): StructureNode[] {
  navigation().structure = node('0', 'Empty', { children });
  return children;
}

describe('ShellNavigationService', () => {
  beforeEach(() => {
    forgetVisits();
    startCore({ routes });
    TestBed.inject(StoredContext).project = { id: '7', name: 'Bridge' };
    auth().userInfo = { id: '1', username: 'ivo', roles: ['Inspector'] } as UserInfo;
  });

  // Each row has the node, the permissions and whether it opens. A collection or a bucket needs
  // List on its content besides Read on itself. A bucket node with an id is asked for under
  // "tables" instead, by its identifier "t" and not by the id 3. Roles may come as one text with
  // commas: "Visitor, Inspector" includes the user's role, "Supervisor, Visitor" doesn't.
  it.each<[string, StructureNode, [path: string, ...actions: PermissionAction[]][], boolean]>([
    ['a form', node('1', 'Form', { definitionIdentifier: 'f' }), [['forms/f', Read]], true],
    [
      'a collection without its items',
      node('1', 'Collection', { definitionIdentifier: 'c' }),
      [['collections/c', Read]],
      false,
    ],
    [
      'a collection',
      node('1', 'Collection', { definitionIdentifier: 'c' }),
      [
        ['collections/c', Read],
        ['collections/c/items', List],
      ],
      true,
    ],
    [
      'a collection item',
      node('1', 'CollectionItem', { definitionIdentifier: 'c', id: 4 }),
      [['collections/c/items/4', Read]],
      true,
    ],
    [
      'a bucket',
      node('1', 'FormBucket', { definitionIdentifier: 'b' }),
      [
        ['buckets/b', Read],
        ['buckets/b/docs', List],
      ],
      true,
    ],
    ['a table', node('1', 'FormBucket', { definitionIdentifier: 't', id: 3 }), [['tables/t', Read]], true],
    ['a page', node('1', 'Page', { id: 9 }), [['pages/9', Read]], true],
    ['a view', node('1', 'View', { definitionIdentifier: 'v' }), [['pages/v', Read]], false],
    ['a dashboard', node('1', 'Dashboard'), [], true],
    ['what is meant for other roles', node('1', 'Empty', { roles: 'Supervisor, Visitor' }), [], false],
    ['what is meant for the user too', node('1', 'Empty', { roles: 'Visitor, Inspector' }), [], true],
  ])('lets the user open %s as far as the permissions go', (_, child, permissions, expected) => {
    may(...permissions);
    publish(child);
    expect(navigation().canAccessNode(child)).toBe(expected);
  });

  // Node 5 asks for no role itself, yet it doesn't count, because its parent is meant for
  // visitors: the first answer is false. The tree isn't published again after the permission
  // arrives, so the second answer must not come from a result kept from before.
  it('knows when something below a node can be opened, also with permissions that come late', () => {
    may();
    const form = node('3', 'Form', { definitionIdentifier: 'f' });
    const hidden = node('4', 'Empty', { roles: 'Visitor', children: [node('5', 'Empty')] });
    const [heading] = publish(node('1', 'Empty', { children: [form, hidden] }));
    const hasAccessible = () => navigation().getNodeAccessInfo(heading)?.hasAccessibleChildren;
    expect(hasAccessible()).toBe(false);
    may(['forms/f', Read]);
    expect(hasAccessible()).toBe(true);
  });

  // The tree is published while the user is still there. Afterwards a node is merely refused,
  // whereas publishing throws.
  it('opens nothing for nobody', () => {
    const [child] = publish(node('1', 'Empty'));
    auth().userInfo = null;
    expect(navigation().canAccessNode(child)).toBe(false);
    expect(() => publish(child)).toThrow(
      expect.objectContaining({ message: 'User not logged in', type: ErrorType.Unauthorized }),
    );
    expect(navigation().canAccessNode(child)).toBe(false);
  });

  it('shows the first home page that is meant for the user', () => {
    const page = node('x', 'Page', { id: 1, name: 'Inspectors', roles: ['Inspector'] });
    const anybody = node('x', 'View', { definitionIdentifier: 'v', name: 'Everybody' });
    const root = node('0', 'Empty', { name: 'Bridge', tags: ['directory'], children: [] });
    // Reads the structure back after assigning it, since the getter gives the root with the chosen
    // variation applied.
    const homeOf = (...variations: StructureNode[]) => {
      navigation().structure = { ...root, variations };
      return navigation().structure;
    };
    // Both variations suit an inspector, so their order decides. The root's tags are gone because
    // the variation has none, while the node id stays the root's.
    expect(homeOf(page, anybody)).toMatchObject({ nodeId: '0', name: 'Inspectors', tags: undefined });
    expect(homeOf(anybody, page)?.name).toBe('Everybody');
    // Empty roles mean everybody; when no variation fits, as in the last case, the root keeps its
    // own name and tags.
    expect(homeOf({ ...page, roles: '' }, anybody)?.name).toBe('Inspectors');
    expect(homeOf({ ...page, roles: ['Visitor'] })).toMatchObject({ name: 'Bridge', tags: ['directory'] });
  });

  // Only "tables/t" may be read, so the same kind of home page with "u" falls back to "/". So do a
  // page, and a table that is tagged as a report.
  it.each<[string, Partial<StructureNode>, string]>([
    ['a table', { type: StructureNodeType.FormBucket, definitionIdentifier: 't', id: 1 }, '/n/0/t'],
    [
      'a table that the user may not open',
      { type: StructureNodeType.FormBucket, definitionIdentifier: 'u', id: 1 },
      '/',
    ],
    ['a dashboard', { type: StructureNodeType.Dashboard }, '/n/0/dashboard'],
    [
      'the register',
      { type: StructureNodeType.Custom, definitionIdentifier: 'sign-in' },
      '/n/0/custom/sign-in',
    ],
    ['a page', { type: StructureNodeType.Page, definitionIdentifier: 'p' }, '/'],
    [
      'reports',
      { type: StructureNodeType.FormBucket, definitionIdentifier: 't', id: 1, tags: ['report'] },
      '/',
    ],
    ['nothing', {}, '/'],
  ])('gives a home page that is %s its address', (_, root, expected) => {
    may(['tables/t', Read]);
    navigation().structure = { ...node('0', 'Empty'), ...root };
    expect(TestBed.inject(Router).createUrlTree(navigation().home).toString()).toBe(expected);
  });

  it('leads to each node', () => {
    const definitionIdentifier = 'd';
    const nodes = [
      node('1', 'Form', { definitionIdentifier }),
      node('2', 'CollectionItem', { definitionIdentifier, id: 4 }),
      node('3', 'Dashboard'),
      node('4', 'PdfViewer', { id: 5 }),
      node('5', 'Custom', { definitionIdentifier }),
      node('6', 'Link', { url: 'a.example' }),
    ];
    // A link has an address of its own and therefore no place in the application.
    expect(nodes.map((node) => navigation().nodeToUrl(node))).toEqual([
      '//n/1/d',
      '//n/2/d/4',
      '//n/3/dashboard',
      '//n/4/pdf-viewer/5',
      '//n/5/custom/d',
      null,
    ]);
    // `linkify` is handed to `map` without its object, so it must work without `this` and ignore
    // the index that `map` adds.
    expect(['a.example', 'https://a.example', 'tel:112', ''].map(navigation().linkify)).toEqual([
      'http://a.example',
      'https://a.example',
      'tel:112',
      null,
    ]);
  });

  // A node id goes before a bucket, and an id without a bucket leads nowhere.
  it.each([
    [{ nodeId: '5', bucket: 'b' }, ['/', 'n', '5']],
    [{ bucket: 'b', id: '7' }, ['/', 'form-data', 'b', '7']],
    [{ bucket: 'b' }, ['/', 'b']],
    [{ id: '7' }, null],
  ])('leads where a notification %j points', (target, commands) => {
    // Taken off the service on purpose of the call below, so it must not depend on `this`. Without
    // a project there is no target, whatever else is given.
    const { routeInfoToCommands } = navigation();
    expect(routeInfoToCommands({ tenant: 't', projectId: 'p', ...target })).toEqual(commands);
    expect(routeInfoToCommands({ tenant: 't', ...target })).toBeNull();
  });

  // Ancestors come from the nearest up to the root. A missing node is an error, not a plain
  // refusal.
  it('finds nodes and their ancestors', () => {
    const custom = node('2', 'Custom', { definitionIdentifier: 'sign-in' });
    const [heading] = publish(node('1', 'Empty', { children: [custom] }));
    expect(navigation().findCustomNode('sign-in')).toBe(custom);
    expect([...navigation().getAncestors(custom)]).toEqual([heading, navigation().structure]);
    expect(() => navigation().canAccessNode(null)).toThrow(
      expect.objectContaining({ type: ErrorType.NotFound }),
    );
  });

  describe('while the user moves', () => {
    const visit = (url: string) => TestBed.inject(Router).navigateByUrl(url);
    const shown: (string | undefined)[] = [];

    // The second `init` must change nothing: if it subscribed again, a visit could be told twice.
    // `shown` is shared by the tests of this group and has to be emptied in place.
    beforeEach(() => {
      publish(node('5', 'Form', { definitionIdentifier: 'f' }));
      navigation().init();
      navigation().init();
      shown.length = 0;
      navigation().navigationEnd.subscribe((node) => shown.push(node?.nodeId));
    });

    // "/" belongs to the root, and what follows the node id in an address doesn't matter. A page
    // outside the tree and the unknown id 9 both give undefined.
    it('follows to the node of each page', async () => {
      await visit('/');
      await visit('/n/5/f/12');
      await visit('/user-profile');
      await visit('/n/9');
      expect(shown).toEqual(['0', '5', undefined, undefined]);
    });

    // No navigation happens in between; the node is found again by its id 5, as the new object.
    it('stays with the page when its structure is published anew', async () => {
      await visit('/n/5/f');
      const [form] = publish(node('5', 'Form', { name: 'New name' }));
      expect(navigation().current).toBe(form);
    });

    // A changed matrix parameter stays on the same page, and a refused visit never leaves it, so
    // the modal survives both. `open` gives back a function, because the count has to be read
    // after each visit.
    it('closes the modals of a page that it leaves, and only then', async () => {
      const modals = TestBed.inject(ModalService);
      const open = () => {
        void modals.openFit(Screen);
        return () => modals.stack().length;
      };
      await visit('/n/5/f');
      const count = open();
      await visit('/n/5/f;sort=name');
      expect(count()).toBe(1);
      await visit('/closed');
      expect(count()).toBe(1);
      await visit('/user-profile');
      expect(count()).toBe(0);
    });

    // The mocked `back` leaves the address as it is, so a change to "/" can only come from the
    // router.
    it('goes back, or home', async () => {
      const back = vi.spyOn(TestBed.inject(Location), 'back').mockReturnValue();
      await visit('/n/5/f');
      navigation().back();
      expect(back).toHaveBeenCalledOnce();
      navigation().back(true);
      await expect.poll(() => TestBed.inject(Router).url).toBe('/');

      await visit('/form-data/b/7');
      // The router numbers its history entries in this state. With 0 the entry is the
      // application's first, nothing of it lies behind, and going back has to lead home without
      // another call of `back`.
      TestBed.inject(Location).replaceState('/form-data/b/7', '', { ɵrouterPageId: 0 });
      navigation().back();
      await expect.poll(() => TestBed.inject(Router).url).toBe('/');
      expect(back).toHaveBeenCalledOnce();
    });

    it('takes a step back to the list that it came from, and else goes there', async () => {
      const back = vi.spyOn(TestBed.inject(Location), 'back').mockReturnValue();
      const router = TestBed.inject(Router);
      const state = vi.spyOn(TestBed.inject(Location), 'getState');
      const goUp = () => navigation().backTo(['/n/5/f', { state: 'open' }], router.routerState.root);
      const list = '/n/5/f;state=open';
      // The entries get the numbers 0 for "/", 1 for the list and 2 for its record.
      for (const [ɵrouterPageId, url] of ['/', list, `${list}/7`].entries()) {
        state.mockReturnValue({ ɵrouterPageId });
        await visit(url);
      }
      // From entry 2 the list is one step behind, so one step back is enough; the address stays,
      // as `back` is mocked.
      goUp();
      expect([back.mock.calls.length, router.url]).toEqual([1, `${list}/7`]);
      // A link has led here from elsewhere.
      state.mockReturnValue({ ɵrouterPageId: 1 });
      // With the number 1 the entry before is "/", not the list, so the router has to navigate
      // there and the count of `back` stays at one.
      goUp();
      await expect.poll(() => router.url).toBe(list);
      expect(back).toHaveBeenCalledOnce();
    });
  });
});
