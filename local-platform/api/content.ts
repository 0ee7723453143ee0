/*
 * Answers reads of a project's published content, from its structure and forms to its versions and
 * tables. Permissions are checked against paths that begin with the project, through call.list for
 * whole lists and call.demand for single things. Where a permission may depend on the thing
 * itself, the thing is looked up first and handed to demand. Forms differ from the rest: the
 * project holds all their versions in one list, which latestForms and versionsOf sort out.
 */
import type { Call, Routes } from '../call.ts';
import type { Collection, Definition, Project, View } from '../content/shapes.ts';
import { refuse } from '../http.ts';
import { schemaOf } from '../bucket-schema.ts';

/** The published content of a project. */
export const contentRoutes: Routes = {
  'GET /v0/projects/:project/structure': (call) => {
    call.demand('Read', ['projects', call.project.id, 'structure']);
    return call.project.structure ?? refuse(404, 'The project has no structure');
  },

  'GET /v0/projects/:project/identifiers': (call) => {
    call.demand('Read', ['projects', call.project.id]);
    return identifiersOf(call.project);
  },

  'GET /v0/projects/:project/forms': (call) => call.list(latestForms(call.project), pathOf(call, 'forms')),

  'GET /v0/projects/:project/forms/:id': (call) => versionsOf(call).at(-1),

  'GET /v0/projects/:project/forms/:id/versions': (call) => versionsOf(call),

  'GET /v0/projects/:project/forms/:id/versions/:version': (call) => {
    const { id, version } = call.params;
    // Address parameters are text, so the version is compared as text: 3 matches "3".
    const form = versionsOf(call).find((one) => String(one.version) === version);
    return form ?? refuse(404, `The form ${id} has no version ${version}`);
  },

  'GET /v0/projects/:project/buckets/:id': (call) => {
    const { id } = call.params;
    call.demand('Read', pathOf(call, 'buckets', id));
    return schemaOf(call.project, id) ?? refuse(404, `There is no bucket ${id}`);
  },

  'GET /v0/projects/:project/collections': (call) =>
    call.list(
      call.project.collections.map(({ definition }) => definition),
      pathOf(call, 'collections'),
    ),

  'GET /v0/projects/:project/collections/:id': (call) =>
    call.list(collectionOf(call).items, pathOf(call, 'collections', call.params['id'], 'items')),

  'GET /v0/projects/:project/collections/:id/definition': (call) => {
    call.demand('Read', pathOf(call, 'collections', call.params['id']));
    return collectionOf(call).definition;
  },

  'GET /v0/projects/:project/collections/:id/:item': (call) => {
    const { id, item: itemId } = call.params;
    const item = collectionOf(call).items.find((one) => String(one.id) === itemId);
    if (!item) refuse(404, `The collection ${id} has no item ${itemId}`);
    // The item is handed over with its path, which is why it must be found before the demand.
    call.demand('Read', pathOf(call, 'collections', id, 'items', itemId), item);
    return item;
  },

  'GET /v0/projects/:project/views': (call) =>
    call.list(
      call.project.views.map(({ compound }) => compound),
      pathOf(call, 'views'),
    ),

  'GET /v0/projects/:project/views/:id': (call) => viewOf(call).compound,

  'GET /v0/projects/:project/views/:id/definition': (call) => viewOf(call).definition,

  'GET /v0/projects/:project/pages': (call) => call.list(call.project.pages, pathOf(call, 'pages')),

  'GET /v0/projects/:project/pages/:id': (call) => {
    const { id } = call.params;
    // A page answers to two names: one with the identifier "start" and the id 7 is found under
    // "start" and under "7".
    const page = call.project.pages.find((one) => [one.identifier, String(one.id)].includes(id));
    if (!page) refuse(404, `There is no page ${id}`);
    call.demand('Read', pathOf(call, 'pages', id), page);
    return page;
  },

  'GET /v0/projects/:project/versions/latest': (call) => {
    call.demand('Retrieve', pathOf(call));
    // Only the exact text "true" asks for the preview; "1" or an empty value gets the ordinary
    // latest version.
    const isPreview = call.search.get('preview') === 'true';
    return call.publications.latest(isPreview).version;
  },

  'GET /v0/projects/:project/versions/:version': (call) => {
    call.demand('Retrieve', pathOf(call));
    const { version: name } = call.params;
    return call.publications.find(name)?.version ?? refuse(404, `There is no version ${name}`);
  },

  'GET /v0/projects/:project/tables': (call) => call.list(call.project.tables, pathOf(call, 'tables')),

  'GET /v0/projects/:project/tables/:id': (call) => published(call, 'tables', call.project.tables),
};

/**
 * Looks the view up by the id of its compound, not of its definition, and demands Read on that
 * compound. Both single-view routes rely on this check, including the one that answers with the
 * definition.
 */
function viewOf(call: Call): View {
  const { id } = call.params;
  const view = call.project.views.find(({ compound }) => compound.id === id);
  if (!view) refuse(404, `There is no view ${id}`);
  call.demand('Read', pathOf(call, 'views', id), view.compound);
  return view;
}

/**
 * Without segments this is the path of the project itself, which the version routes use.
 */
function pathOf(call: Call, ...segments: string[]): string[] {
  return ['projects', call.project.id, ...segments];
}

/**
 * Serves forms and tables alike: kind is both a segment of the permission path and a word in the
 * refusal.
 */
function published<T extends { identifier: string }>(call: Call, kind: string, list: T[]): T {
  const { id } = call.params;
  const found =
    list.find(({ identifier }) => identifier === id) ?? refuse(404, `There is no ${id} in ${kind}`);
  call.demand('Read', pathOf(call, kind, id), found);
  return found;
}

/** Every version of a form, the latest last. */
function versionsOf(call: Call): Definition[] {
  // Permission is demanded for the latest version alone and then holds for the older ones too.
  const latest = published(call, 'forms', latestForms(call.project));
  // The filter keeps the project's order, so "latest last" holds only while newer versions come
  // later in project.forms.
  return call.project.forms.filter(({ identifier }) => identifier === latest.identifier);
}

function latestForms({ forms }: Project): Definition[] {
  // A Map keeps the last value for a key but the place of its first: versions a1, b1, a2 come out
  // as a2, b1.
  return [...new Map(forms.map((form) => [form.identifier, form])).values()];
}

/**
 * Checks no permission, unlike viewOf and published, so a caller has to do so itself.
 */
function collectionOf(call: Call): Collection {
  const { id } = call.params;
  const found = call.project.collections.find(({ definition }) => definition.identifier === id);
  return found ?? refuse(404, `There is no collection ${id}`);
}

function identifiersOf(project: Project): Record<string, { type: string }> {
  const entries = (type: string, list: { identifier: string }[]) =>
    list.map(({ identifier }) => [identifier, { type }] as const);
  // Later entries win: an identifier that a form and a page share is reported as "Page". The
  // versions of one form collapse into a single entry.
  return Object.fromEntries([
    ...entries('Form', project.forms),
    ...entries('Table', project.tables),
    ...entries('Page', project.pages),
    ...entries(
      'View',
      project.views.map(({ definition }) => definition),
    ),
    ...entries(
      'Collection',
      project.collections.map(({ definition }) => definition),
    ),
  ]);
}
