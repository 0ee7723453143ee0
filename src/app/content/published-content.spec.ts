/*
 * Reads views, collections, items and pages from a platform started for each test, through the
 * resolver and through the component factory. The providers bind `PublishedContent` to the
 * application's own implementation, so titles and the fallback from name to id are tested along
 * the real path.
 */
import { TestBed } from '@angular/core/testing';
import { PublishedContent } from '@sdk';
import { VeldraContent } from './veldra-content';
import { KnContentDataResolver } from './kn-content-data-resolver';
import { ContentComponentFactory } from './node/content-component-factory';
import { ContentKinds } from './node/content-kinds';
import { openCollection } from './collections/open-collection';
import { openCollectionItem } from './collections/open-collection-item';
import { openPage } from './pages/open-page';
import { openView } from './views/open-view';
import { OwnPlatform } from './testing/own-platform';
import { startContent } from './testing/signed-in';

/**
 * Each kind is a function that promises its opener, the form in which a lazy import would deliver
 * it.
 */
const kinds: ContentKinds = {
  Page: async () => openPage,
  View: async () => openView,
  Collection: async () => openCollection,
  CollectionItem: async () => openCollectionItem,
};

let platform: OwnPlatform;

beforeEach(async () => {
  // The platform must be up before `startContent`, which is given it.
  platform = await OwnPlatform.start();
  await startContent(platform, [
    { provide: ContentKinds, useValue: kinds },
    { provide: PublishedContent, useExisting: VeldraContent },
  ]);
});

it('names content after itself, and an item not after its collection', async () => {
  const resolver = TestBed.inject(KnContentDataResolver);
  const [view, sites, site] = await Promise.all([
    resolver.getView('contacts'),
    resolver.getCollection('sites'),
    resolver.getCollectionItem('sites', 3),
  ]);
  // The item is asked for through `sites`, yet must bear its own title.
  expect([view.title, sites.title, site.title]).toEqual(['Whom to call', 'Sites', 'West tower']);
  expect(sites.compounds).toHaveLength(3);
  expect((await resolver.getPage('handbook'))['title']).toBe('Site handbook');
});

it('finds a page by its id where its name is gone, but not where the platform is busy', async () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  const open = (identifier: string) =>
    TestBed.inject(ContentComponentFactory).create('Page', { identifier, id: 2 });
  // No page has this name any more, so id 2 has to find it.
  expect((await open('old-name')).inputs.title).toBe('Site handbook');
  // A 503 doesn't say that the name is gone, so the error must come through although the id is at
  // hand.
  await platform.failWhile('/v0/projects/harbour/pages/welcome', { status: 503 }, () =>
    expect(open('welcome')).rejects.toThrow(),
  );
});
