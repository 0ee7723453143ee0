/*
 * Sets up tests that read the hierarchy through a signed-in client of the local platform. One
 * function returns the providers that tie the loader and display tokens to their real
 * implementations; the other builds units by hand in stored form, without a request.
 */
import { Provider } from '@angular/core';
import { provideTranslateService } from '@ngx-translate/core';
import { HierarchyClient } from '@sdk';
import { signIn } from '@sdk/testing/local-platform';
import { DataDisplayService } from '@library/data/display/data-display-service';
import { KnDataDisplayService } from '@library/display/kn-data-display-service';
import { ContextProvider } from '@library/foundation/expressions/context-provider';
import { HierarchyUnitLoader } from '@library/foundation/hierarchy/hierarchy-unit-loader';
import { KnHierarchyUnitLoader } from '../kn-hierarchy-unit-loader';

/** The hierarchy of the local platform: quay (pier-a (berth-1, berth-2), pier-b), yard (workshop, offices). */
export async function platformUnits(): Promise<Provider[]> {
  // Signing in is asynchronous, so the providers must be awaited before the test module is
  // configured.
  const { client } = await signIn();
  return [
    provideTranslateService(),
    { provide: HierarchyClient, useValue: new HierarchyClient(client) },
    { provide: HierarchyUnitLoader, useExisting: KnHierarchyUnitLoader },
    { provide: ContextProvider, useValue: { get: () => ({}) } },
    { provide: DataDisplayService, useExisting: KnDataDisplayService },
  ];
}

const labels: Record<string, string> = {
  quay: 'North Quay',
  'pier-a': 'Pier A',
  'berth-1': 'Berth 1',
  'berth-2': 'Berth 2',
  'pier-b': 'Pier B',
  yard: 'Yard',
  workshop: 'Workshop',
};

/** A unit as it is stored, by the ids of its path. */
export function stored(...ids: string[]) {
  // The last id is the unit itself: `stored('quay', 'pier-a')` gives id 'pier-a', label 'Pier A'
  // and a path of both steps. The order is taken as given, and an id without an entry in `labels`
  // gets an undefined label.
  const path = ids.map((id) => ({ id, label: labels[id] }));
  return { ...path.at(-1)!, path };
}
