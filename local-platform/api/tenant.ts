import type { Routes } from '../call.ts';
import { refuse } from '../http.ts';
import { grantsFor } from '../permissions.ts';

export const settingsRoutes: Routes = {
  'GET /v0/settings': ({ state }) => state.content.settings,

  'PUT /v0/devices/:id': () => undefined,
};

export const tenantRoutes: Routes = {
  'GET /v0/settings/allowed-file-types': ({ state }) => state.content.allowedFileTypes,

  'GET /v0/projects': (call) => {
    call.demand('List', ['projects']);
    return call.state.content.projects
      .filter(({ id }) => grantsFor(call.signedIn, ['projects', id], 'Read').length > 0)
      .map(({ id, info }) => ({ id, ...info }));
  },

  'GET /v0/projects/:project': (call) => {
    call.demand('Read', ['projects', call.project.id]);
    return { id: call.project.id, ...call.project.info };
  },

  'GET /v0/roles': (call) => call.list(call.state.content.roles, ['roles']),

  'GET /v0/user-claims': (call) => call.list(call.state.content.claims, ['default-claims']),

  'GET /v0/user-claims/:id': (call) => {
    const { id } = call.params;
    call.demand('Read', ['default-claims', id]);
    return (
      call.state.content.claims.find((claim) => claim.id === id) ?? refuse(404, `There is no claim ${id}`)
    );
  },

  'GET /v0/companies': (call) => call.list(call.state.content.companies, ['companies']),

  'GET /v0/companies/:id': (call) => {
    const { id } = call.params;
    const company = call.state.content.companies.find((one) => one.id === id);
    if (!company) refuse(404, `There is no company ${id}`);
    call.demand('Read', ['companies', id], company);
    return company;
  },

  'GET /v0/units': (call) => {
    call.demand('List', ['units']);
    const [ids, text, ceiling] = ['ids', 'q', 'ceiling'].map((key) => call.search.get(key));
    const { units, ancestorsOf } = call.state;
    if (ids !== null) return ids.split(',').flatMap((id) => units.get(id) ?? []);
    return [...units.values()].filter(
      ({ id, label, parentId }) =>
        parentId &&
        label.toLowerCase().includes((text ?? '').toLowerCase()) &&
        (!ceiling || ancestorsOf(id).includes(ceiling)),
    );
  },

  'GET /v0/units/:id': (call) => {
    const { id } = call.params;
    call.demand('Read', ['units', id]);
    return call.state.unit(id);
  },

  'GET /v0/units/:id/children': (call) => {
    call.demand('List', ['units']);
    const parent = call.state.unit(call.params['id']);
    return [...call.state.units.values()].filter(({ parentId }) => parentId === parent.id);
  },
};
