/*
 * Lays out a list of three links and measures them: each must be at least 44 pixels high and must
 * itself be what a touch near its upper or lower edge meets.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { RuntimeField } from '@library/data/runtime-definition';
import { ContextProvider } from '@library/foundation/expressions/context-provider';
import { CompoundType, FieldType, PublishedContent } from '@sdk';
import { LinkList } from './link-list';

it('gives each link in a list room for a thumb, of its own', async () => {
  TestBed.configureTestingModule({
    providers: [
      provideRouter([]),
      { provide: PublishedContent, useValue: {} },
      { provide: ContextProvider, useValue: { get: () => ({}) } },
    ],
  });
  const fixture = TestBed.createComponent(LinkList);
  const name = { type: FieldType.Text, identifier: 'name' };
  // CustomLink calls includes on the tags of its field, so there has to be a list, even an empty
  // one.
  const field: Partial<RuntimeField> = {
    type: FieldType.LinkList,
    compoundType: CompoundType.Collection,
    tags: [],
    fields: [name as RuntimeField],
  };
  // The ids are 0, 1 and 2. Zero is a proper id, since getLinkCommands leaves out only undefined,
  // null and empty text.
  const sites = ['Pier', 'Tower', 'Deck'].map((name, id) => ({ definitionIdentifier: 'sites', id, name }));
  fixture.componentRef.setInput('field', field);
  fixture.componentRef.setInput('content', sites);
  const element: HTMLElement = fixture.nativeElement;
  // A fixed font makes the heights comparable: a line takes 16 times 1.5, so 24 pixels, and the
  // other 20 must come from the styles.
  element.style.font = '16px/1.5 sans-serif';
  await fixture.whenStable();
  const links = [...element.querySelectorAll('a')];
  expect(links).toHaveLength(3);
  for (const link of links) {
    const { left, top, bottom } = link.getBoundingClientRect();
    expect(bottom - top).toBeGreaterThanOrEqual(44);
    // The topmost element at a point is returned, so a neighbour that overlaps the link would be
    // found out here.
    for (const y of [top + 1, bottom - 1]) expect(document.elementFromPoint(left + 5, y)).toBe(link);
  }
});
