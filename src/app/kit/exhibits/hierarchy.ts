/*
 * Shows the inputs for picking units of a hierarchy in plain, wrong, disabled and styled states,
 * over a small tree held in memory. A helper builds the units, the loader answers from that array,
 * and the component provides the loader to whatever in its template injects HierarchyUnitLoader.
 * The preset values come from the same array, so the loader can find their ids.
 */
import { Component } from '@angular/core';
import { KnControl } from '@library/controls/kn-control';
import { HierarchyUnitLoader } from '@library/foundation/hierarchy/hierarchy-unit-loader';
import { HierarchyList } from '@library/inputs/hierarchy/hierarchy-list/hierarchy-list';
import { HierarchyMultiSelect } from '@library/inputs/hierarchy/hierarchy-multi-select/hierarchy-multi-select';
import { HierarchyUnit } from '@library/inputs/hierarchy/hierarchy-unit/hierarchy-unit';
import { HierarchyUnitSelector } from '@library/inputs/hierarchy/hierarchy-unit-selector/hierarchy-unit-selector';
import { HierarchyUnitExtended } from '@sdk';

/**
 * The last label is the unit itself and those before it are its ancestors, so at least one is
 * needed. A label doubles as the id and must be unique in the tree. unit('Berth', 2, 'Quay', 'Pier
 * A') gives id 'Pier A' and parentId 'Quay'; a single label has no second-last entry and falls
 * back to 'Works'.
 */
function unit(childrenLabel: string | undefined, childCount: number, ...labels: string[]) {
  const path = labels.map((label) => ({ id: label, label }));
  const parentId = path.at(-2)?.id ?? 'Works';
  return { ...path.at(-1)!, parentId, path, childrenLabel, childCount };
}

const root = { id: 'Works', label: 'Works', path: [], childrenLabel: 'Area', childCount: 2 };
/**
 * childCount is written by hand and has to agree with the entries: Quay says 2 for Pier A and Pier
 * B. The component picks from this array by index, so a unit inserted in the middle changes the
 * preset values.
 */
const units: HierarchyUnitExtended[] = [
  unit('Pier', 2, 'Quay'),
  unit('Berth', 2, 'Quay', 'Pier A'),
  unit(undefined, 0, 'Quay', 'Pier A', 'Berth 1'),
  unit(undefined, 0, 'Quay', 'Pier A', 'Berth 2'),
  unit(undefined, 0, 'Quay', 'Pier B'),
  unit(undefined, 0, 'Yard'),
];
/**
 * Both sides are lowered, so 'pier' finds Pier A and Pier B.
 */
const matches = (text: unknown) => (unit: HierarchyUnitExtended) =>
  unit.label.toLowerCase().includes(`${text ?? ''}`.toLowerCase());

const loader: HierarchyUnitLoader = {
  // The root is kept out of the array and is reached by the id 'root'; an id that is not found
  // gives undefined.
  getUnit: async (id) => (id === 'root' ? root : units.find((unit) => unit.id === id)),
  // Answers in the order of the array, not of the ids. Unknown ids drop out, and a repeated one
  // yields its unit once.
  getUnits: async (ids) => units.filter(({ id }) => ids.includes(id)),
  // Looks one level down: 'Works' gives Quay and Yard, but not the piers. A search goes through
  // all levels instead.
  getChildren: async (id, text) => units.filter(({ parentId }) => parentId === id).filter(matches(text)),
  search: async ({ q }) => units.filter(matches(q)),
};

@Component({
  selector: 'kv-hierarchy-exhibit',
  imports: [HierarchyList, HierarchyMultiSelect, HierarchyUnit, HierarchyUnitSelector],
  providers: [{ provide: HierarchyUnitLoader, useValue: loader }],
  template: `
    <h2>One unit</h2>
    <div class="columns">
      <kn-hierarchy-unit label="Without children" placeholder="Not yet chosen" />
      <kn-hierarchy-unit
        label="Any below the quay"
        ceiling="Quay"
        [selectLeafsOnly]="false"
        [value]="berth"
      />
      <kn-hierarchy-unit label="In a field" template="input" placeholder="Choose" />
      <kn-hierarchy-unit label="Wrong" [control]="wrong" />
      <kn-hierarchy-unit label="Disabled" disabled="true" [value]="berth" />
      <kn-hierarchy-unit label="Disabled field" template="input" disabled="true" [value]="berth" />
      <kn-hierarchy-unit class="warning" label="Warning" [value]="berth" />
      <kn-hierarchy-unit class="external-error" label="External error" [value]="berth" />
      <kn-hierarchy-unit class="table-cell" label="Table cell" [value]="berth" />
    </div>
    <kn-hierarchy-unit class="inline" label="Inline" [value]="berth" />
    <kn-hierarchy-unit class="centered" label="Centred" [value]="berth" />
    <h2>Several units</h2>
    <div class="columns">
      <kn-hierarchy-list label="A list" [value]="[berth, units[4]]" />
      <kn-hierarchy-list label="Disabled" disabled="true" [value]="[berth]" />
      <kn-hierarchy-multi-select label="Chips" [value]="[berth, units[4]]" />
      <kn-hierarchy-multi-select label="Disabled" disabled="true" [value]="[berth]" />
    </div>
    <h2>On the page</h2>
    <kn-hierarchy-unit-selector label="Unit" [value]="berth" />
  `,
  styleUrl: './exhibit.css',
})
export class HierarchyExhibit {
  protected readonly units = units;
  /**
   * Berth 1, which has no children and two ancestors in its path.
   */
  protected readonly berth = units[2];
  protected readonly wrong = new KnControl(() => ({ message: 'This field is required' }));

  constructor() {
    // Touched from the start, without a visit to the field by the user.
    this.wrong.markAsTouched();
  }
}
