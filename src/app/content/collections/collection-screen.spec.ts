/*
 * Puts the collection screen on a route with a child route for an item, and moves between the two
 * with the real router. A spy on the query counts how often the cards are asked for, while the
 * cards in the document show whether they were kept or drawn anew.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { RuntimeDefinitionAdapter } from '@library/form-engine/definition/runtime-definition-adapter';
import { PublishedContent } from '@sdk';
import { page } from 'vitest/browser';
import { OwnPlatform } from '../testing/own-platform';
import { startContent } from '../testing/signed-in';
import { VeldraContent } from '../veldra-content';
import { CollectionScreen } from './collection-screen';

@Component({ template: 'An item' })
class Item {}

/**
 * Cards that lie beneath an open item may be hidden, and would otherwise not be found.
 */
const cards = page.getByRole('link', { includeHidden: true });
let ask: ReturnType<typeof vi.fn>;

async function open(address: string): Promise<void> {
  await startContent(await OwnPlatform.start(), [{ provide: PublishedContent, useExisting: VeldraContent }]);
  const content = TestBed.inject(PublishedContent);
  // The spy has no implementation of its own, so the query still goes through and returns real
  // cards.
  ask = vi.spyOn(content, 'queryCollection');
  const published = await content.getCollectionDefinition('sites');
  const definition = await TestBed.inject(RuntimeDefinitionAdapter).transform(published);

  @Component({ imports: [CollectionScreen], template: '<kh-collection [definition]="definition" />' })
  class Sites {
    readonly definition = definition;
  }
  // The item is a child of the list, so /sites/1 keeps Sites in place and adds Item to its outlet.
  const children = [{ path: ':id', component: Item }];
  TestBed.inject(Router).resetConfig([{ path: 'sites', component: Sites, children }]);
  await (await RouterTestingHarness.create()).navigateByUrl(address);
}

it('leaves the cards where they are while an item lies over them', async () => {
  await open('/sites');
  await expect.element(cards.first()).toBeInTheDocument();
  // The element itself is kept, not a locator, which would also match a card drawn anew.
  const card = cards.first().element();
  await TestBed.inject(Router).navigateByUrl('/sites/1');
  await expect.element(page.getByText('An item')).toBeInTheDocument();
  // Leaves time for a late removal of the cards, which the check right after the navigation would
  // miss.
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(card.isConnected).toBe(true);
  await TestBed.inject(Router).navigateByUrl('/sites');
  await expect.element(cards.first()).toBeInTheDocument();
  // Once for both visits to the list: coming back from the item must not ask again.
  expect(ask).toHaveBeenCalledOnce();
});

it('asks for the cards only when they can be seen', async () => {
  await open('/sites/1');
  await expect.element(page.getByText('An item')).toBeInTheDocument();
  // The counterpart of the test above: here the item is open from the start, and the list has
  // never been visible.
  expect(ask).not.toHaveBeenCalled();
  await TestBed.inject(Router).navigateByUrl('/sites');
  await expect.element(cards.first()).toBeInTheDocument();
});
