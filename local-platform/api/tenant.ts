/*
 * Serves settings, projects, roles and user claims out of the call's state. The first table
 * answers without looking at the user; the second holds the addresses for signed-in users, where
 * demand, may and list decide what is given out.
 */
import type { Routes } from '../call.ts';
import { refuse } from '../http.ts';

/** What the application asks before anyone has signed in. */
export const openTenantRoutes: Routes = {
  'GET /v0/settings': ({ state }) => state.content.settings,

  'PUT /v0/devices/:id': () => undefined,
};

export const tenantRoutes: Routes = {
  'GET /v0/settings/allowed-file-types': ({ state }) => state.content.allowedFileTypes,

  'GET /v0/projects': (call) => {
    // List opens the address, then Read is asked for each project: a caller with List alone gets
    // an empty list, not a 403.
    call.demand('List', ['projects']);
    return call.state.publications
      .map((one) => one.latest().project)
      .filter(({ id }) => call.may('Read', ['projects', id]))
      .map(({ id, info }) => ({ id, ...info }));
  },

  'GET /v0/projects/:project': (call) => {
    call.demand('Read', ['projects', call.project.id]);
    return { id: call.project.id, ...call.project.info };
  },

  'GET /v0/projects/:project/geo-regions': ({ project }) => project && [],

  'GET /v0/projects/:project/beacon-regions': ({ project }) => project && [],

  'GET /v0/roles': (call) => {
    // Cut down before list is called, so the query and the conditions of grants see only name and
    // label.
    const roles = call.state.content.roles.map(({ name, label }) => ({ name, label }));
    return call.list(roles, ['roles']);
  },

  'GET /v0/user-claims': (call) => call.list(call.state.content.claims, ['default-claims']),

  'GET /v0/user-claims/:id': (call) => {
    const { id } = call.params;
    // Asked before the lookup, so without permission the answer is 403 whether or not the claim
    // exists.
    call.demand('Read', ['default-claims', id]);
    const claim = call.state.content.claims.find((one) => one.id === id);
    return claim ?? refuse(404, `There is no claim ${id}`);
  },
};
