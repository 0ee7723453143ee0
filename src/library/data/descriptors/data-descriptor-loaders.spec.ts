/*
 * Checks how the forms of all pages are gathered, with published content that is played by a plain
 * function.
 */
import { TestBed } from '@angular/core/testing';
import { Definition, PublishedContent, Query, TenantClient } from '@sdk';
import { BucketDataDescriptorAdapterLoader } from './data-descriptor-loaders';

const forms = Array.from({ length: 70 }, (_, index): Definition => ({ identifier: `f${index}` }));

function loadForms(queryForms: (query: Query) => Definition[]) {
  TestBed.configureTestingModule({
    providers: [
      { provide: TenantClient, useValue: {} },
      { provide: PublishedContent, useValue: { queryForms: async (query: Query) => queryForms(query) } },
    ],
  });
  return TestBed.inject(BucketDataDescriptorAdapterLoader).loadForms();
}

it('loads the forms page by page', async () => {
  // The second page starts one form early, so f49 comes twice but may appear only once in the
  // result. With 21 forms it is shorter than a page, which ends the loop.
  const pages = [forms.slice(0, 50), forms.slice(49)];
  const queries: string[] = [];
  const found = await loadForms((query) => {
    queries.push(query.stringify());
    return pages.shift()!;
  });
  expect(found).toEqual(forms);
  expect(queries).toEqual(['limit(50,0)', 'limit(50,50)']);
});

it('comes to an end with content that knows no pages', async () => {
  // All 70 forms answer each query; the second answer brings nothing new, and that has to end the
  // loop.
  expect(await loadForms(() => forms)).toEqual(forms);
});
