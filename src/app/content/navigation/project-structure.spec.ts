/*
 * Drives ProjectStructure with a fetch whose answers for the structure come from one mock, and
 * reads the outcome from the menu and the session. The user is signed in and a project chosen
 * before a test begins, since the navigation throws when a structure is set without a user. A test
 * then queues answers, calls load() or settle(), and compares the names in the menu. Much depends
 * on whether a menu is known already: if so, load() returns without waiting for the answer, and
 * the tests have to poll.
 */
import { TestBed } from '@angular/core/testing';
import { StoredContext } from '@app/core/context/stored-context';
import { ShellTK } from '@app/core/dictionaries/shell';
import { Authentication } from '@app/core/session/auth-service';
import { ProjectService } from '@app/core/session/project-service';
import { UserAccessManager } from '@app/core/session/user-access-manager';
import { forgetVisits, startCore } from '@app/core/testing/start-core';
import { StructureNodeType } from '@sdk';
import { html, json, noNetwork, watchFetch } from '@sdk/testing/watch-fetch';
import { ContentKinds } from '../node/content-kinds';
import { ShellNavigationService } from './navigation-service';
import { ProjectStructure } from './project-structure';

const { Empty, Link } = StructureNodeType;

/**
 * Ids follow the position: Tides and Weather become '1' and '2' below the root '0'. Equal names
 * give equal JSON, which is what replace() compares.
 */
const structureOf = (...names: string[]) => ({
  nodeId: '0',
  type: Empty,
  children: names.map((name, index) => ({ nodeId: `${index + 1}`, type: Link, name, url: 'a.example' })),
});

describe('ProjectStructure', () => {
  const load = () => TestBed.inject(ProjectStructure).load();
  // Undefined means that there is no structure at all, an empty list that one without entries was
  // published.
  const menu = () => TestBed.inject(ShellNavigationService).structure?.children?.map(({ name }) => name);
  const isSignedIn = () => TestBed.inject(Authentication).isAuthenticated;
  const answer = vi.fn<() => Response | Promise<Response>>();

  beforeEach(async () => {
    forgetVisits();
    startCore({
      routes: [{ path: '**', children: [] }],
      providers: [{ provide: ContentKinds, useValue: {} }],
    });
    await TestBed.inject(Authentication).login({ username: 'inspector', password: 'veldra-demo-1' });
    TestBed.inject(StoredContext).project = { id: 'harbour', name: 'Harbour' };
    vi.spyOn(console, 'warn').mockReturnValue();
    answer.mockReset();
    // Requests for anything but the structure go on to send().
    watchFetch(({ url }, send) => (url.endsWith('/structure') ? answer() : send()));
  });

  // In each case a first answer makes Tides known, and the second load meets the trouble. A 404
  // empties the menu when it comes as JSON, but not as HTML.
  it.each([
    ['without a network', noNetwork, ['Tides']],
    ['while the platform is broken', () => json({}, 503), ['Tides']],
    ['while the platform is busy', () => json({}, 429), ['Tides']],
    ['behind a web filter', () => html(403), ['Tides']],
    ['behind a hotel’s login page', html, ['Tides']],
    ['behind a maintenance page that speaks JSON', () => json({ status: 'down' }), ['Tides']],
    ['behind a gateway that knows no such address', () => html(404), ['Tides']],
    ['while the network swallows everything', () => new Promise<Response>(() => undefined), ['Tides']],
    [
      'until the project publishes another one',
      () => json(structureOf('Tides', 'Weather')),
      ['Tides', 'Weather'],
    ],
    ['until the project publishes none', () => json({}, 404), []],
  ])('keeps the navigation %s', async (_, then, expected) => {
    answer.mockReturnValueOnce(json(structureOf('Tides')));
    await load();
    expect(menu()).toEqual(['Tides']);
    answer.mockImplementation(then);
    // With a known menu this returns at once, even where the answer never comes.
    await load();
    await expect.poll(menu).toEqual(expected);
    // A 403 in HTML ends no session, unlike the one in JSON further down.
    expect(isSignedIn()).toBe(true);
  });

  it('fetches it as soon as there is a network, and takes none for an empty one', async () => {
    answer.mockImplementation(noNetwork);
    await load();
    expect([menu(), isSignedIn()]).toEqual([undefined, true]);
    // The state is 'failed' by now, so settle() asks a second time before it reports.
    expect(await TestBed.inject(ProjectStructure).settle()).toBe('failed');
    answer.mockImplementation(() => json(structureOf('Tides')));
    // Lets pending effects run before the event, as the retry hangs on the failure signal.
    TestBed.tick();
    window.dispatchEvent(new Event('online'));
    await expect.poll(menu).toEqual(['Tides']);
  });

  it('asks anew what is published, unless it was told only just now', async () => {
    answer.mockImplementation(() => json(structureOf('Tides')));
    await load();
    answer.mockImplementation(() => json(structureOf('Tides', 'Weather')));
    const settle = () => TestBed.inject(ProjectStructure).settle();
    // The longer menu could be had already, but settle() does not ask again so soon after an
    // answer.
    expect([await settle(), menu()]).toEqual(['published', ['Tides']]);
    // Holds the clock a minute ahead, so that the last answer no longer counts as just told.
    vi.spyOn(performance, 'now').mockReturnValue(performance.now() + 60_000);
    expect([await settle(), menu()]).toEqual(['published', ['Tides', 'Weather']]);
  });

  it('takes late news, but not of another project', async () => {
    answer.mockReturnValueOnce(json(structureOf('Tides')));
    await load();
    let arrive!: (structure: Response) => void;
    answer.mockReturnValue(new Promise((resolve) => (arrive = resolve)));
    await load();
    TestBed.inject(StoredContext).project = { id: 'depot', name: 'Depot' };
    arrive(json(structureOf('Weather')));
    // That nothing changes can't be polled for, so the late answer gets 20 ms to come through.
    await new Promise((resolve) => setTimeout(resolve, 20));
    expect(menu()).toEqual(['Tides']);
    expect(TestBed.inject(StoredContext).structure).toBeNull();
  });

  it('needs no second answer where it was asked for ahead, unless for another project', async () => {
    const { structure } = TestBed.inject(ProjectService);
    // One answer is queued; a second request would get undefined.
    answer.mockReturnValueOnce(json(structureOf('Tides')));
    structure.askAhead();
    await load();
    expect(menu()).toEqual(['Tides']);
    answer.mockReturnValueOnce(json(structureOf('Weather')));
    structure.askAhead();
    // Weather was asked for on behalf of harbour, so load() has to ask anew and receives Stock.
    TestBed.inject(StoredContext).project = { id: 'depot', name: 'Depot' };
    answer.mockReturnValueOnce(json(structureOf('Stock')));
    await load();
    expect(menu()).toEqual(['Stock']);
  });

  it('asks a busy platform again while it knows none', async () => {
    ProjectStructure.pause = 100;
    // The field is static and would keep the short pause for later tests.
    onTestFinished(() => void (ProjectStructure.pause = 10_000));
    // Three requests are needed: after the 502 and after the 429 a timer of 100 ms starts the
    // next.
    answer.mockReturnValueOnce(json({}, 502)).mockReturnValueOnce(json({}, 429));
    answer.mockReturnValue(json(structureOf('Tides')));
    await load();
    expect([menu(), isSignedIn()]).toEqual([undefined, true]);
    await expect.poll(menu).toEqual(['Tides']);
  });

  it('signs out whom the platform refuses it, and says so in words for people', async () => {
    answer.mockReturnValue(json({ message: 'inspector may not Read projects/harbour/structure' }, 403));
    await load();
    expect(isSignedIn()).toBe(false);
    const { errorEvent } = TestBed.inject(UserAccessManager);
    expect(errorEvent.value?.message).toBe(ShellTK.ErrorRequestForbidden);
  });
});
