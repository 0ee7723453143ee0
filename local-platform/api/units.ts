/*
 * Reads the tree of units from the state: by ids, by text, singly or as the children of one unit.
 * The tree is held flat, each unit naming its parentId, so children are found by going through all
 * units.
 */
import type { Routes } from '../call.ts';

/** The hierarchy. Its addresses take ordinary keys, no query terms. */
export const unitRoutes: Routes = {
  'GET /v0/units': (call) => {
    call.demand('List', ['units']);
    const { units, ancestorsOf } = call.state;
    const ids = call.search.get('ids');
    // Keeps the order and the repeats of the request, drops unknown ids, and ignores q and
    // ceiling.
    if (ids !== null) return ids.split(',').flatMap((id) => units.get(id) ?? []);

    const text = (call.search.get('q') ?? '').toLowerCase();
    const ceiling = call.search.get('ceiling');
    // Units without a parent are left out. An empty text matches every label, and an empty ceiling
    // sets no limit.
    return [...units.values()].filter(
      ({ id, label, parentId }) =>
        parentId && label.toLowerCase().includes(text) && (!ceiling || ancestorsOf(id).includes(ceiling)),
    );
  },

  'GET /v0/units/:id': (call) => {
    const unit = call.state.unit(call.params['id']);
    call.demand('Read', ['units', unit.id]);
    return unit;
  },

  'GET /v0/units/:id/children': (call) => {
    call.demand('List', ['units']);
    const parent = call.state.unit(call.params['id']);
    return [...call.state.units.values()].filter(({ parentId }) => parentId === parent.id);
  },
};
