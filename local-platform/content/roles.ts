import type { Permission, Role } from './shapes.ts';

function allow(path: string, ...actions: string[]): Permission {
  return { path: path.split('/'), actions: actions.map((name) => ({ name })) };
}

/** What everybody needs who fills in forms of a project. */
function fillIn(project: string): Permission[] {
  return [
    allow('me', 'Read', 'Update'),
    allow('projects', 'List'),
    allow(`projects/${project}`, 'Read', 'Retrieve'),
    allow(`projects/${project}/*`, 'List', 'Read', 'Add', 'Update'),
    allow('units', 'List'),
    allow('units/?', 'Read'),
    allow('users', 'List', 'Read'),
    allow('companies', 'List'),
    allow('companies/?', 'Read'),
    allow('default-claims', 'List'),
    allow('default-claims/?', 'Read'),
  ];
}

/** What administrators may do besides. */
const administer: Permission[] = [
  allow('roles', 'List'),
  allow('users', 'Add', 'Invite', 'Update', 'Delete'),
  allow('users/?/permissions', 'Read'),
  allow('companies', 'Add'),
  allow('companies/?', 'Update', 'Delete'),
];

/** Reads one project and its incident form, and sends nothing. */
function look(project: string): Permission[] {
  return [
    allow('me', 'Read'),
    allow('projects', 'List'),
    allow(`projects/${project}`, 'Read'),
    allow(`projects/${project}/structure`, 'Read'),
    allow(`projects/${project}/forms/incident-report`, 'Read'),
    allow(`projects/${project}/buckets/incidents`, 'Read'),
    allow(`projects/${project}/buckets/incidents/docs`, 'List'),
    allow(`projects/${project}/buckets/incidents/docs/?`, 'Read'),
  ];
}

export const roles: Role[] = [
  {
    name: 'Administrator',
    label: 'Runs the tenant',
    permissions: [...fillIn('harbour'), ...fillIn('depot'), ...administer],
  },
  { name: 'Inspector', permissions: fillIn('harbour') },
  { name: 'Previewer', permissions: [] },
  { name: 'Supervisor', permissions: [...fillIn('harbour'), ...fillIn('depot')] },
  { name: 'Visitor', label: 'Looks only', permissions: look('harbour') },
];
