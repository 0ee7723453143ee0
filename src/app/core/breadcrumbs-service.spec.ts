/*
 * Nests three injectors as screens are nested and checks the trail that each level shows.
 */
import { Injector, createEnvironmentInjector, EnvironmentInjector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { BreadcrumbsService } from './breadcrumbs-service';

it('leads from each screen back to those around it', () => {
  // Each level provides its own service, whose parent is the one in the injector around it.
  const enclose = (injector: Injector) =>
    createEnvironmentInjector([BreadcrumbsService], injector.get(EnvironmentInjector));
  const table = enclose(TestBed.inject(EnvironmentInjector));
  const row = enclose(table);
  const related = enclose(row);
  const trails = [table, row, related].map((screen) => screen.get(BreadcrumbsService));
  const [tableTrail, rowTrail, relatedTrail] = trails;
  // The inner title comes first: trails are put together when read, so the order does not matter.
  rowTrail.title = 'INC-0001';
  tableTrail.title = 'Incidents';
  expect(tableTrail.getBreadcrumbs()).toEqual([{ name: 'Incidents' }]);
  expect(rowTrail.getBreadcrumbs()).toEqual([
    { name: 'Incidents', urlSegments: ['..'] },
    { name: 'INC-0001' },
  ]);
  // Each level adds one "..", and the untitled last step may hold anything.
  expect(relatedTrail.getBreadcrumbs()).toMatchObject([
    { name: 'Incidents', urlSegments: ['../..'] },
    { name: 'INC-0001', urlSegments: ['..'] },
    {},
  ]);
});
