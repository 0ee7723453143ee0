import type { Permission, QueryNode, Role } from './shapes.ts';

function allow(path: string, ...actions: string[]): Permission {
  return { path: path.split('/'), actions: actions.map((name) => ({ name })) };
}

/** What everybody needs who fills in forms of a project; whose documents they may change is said apart. */
function fillIn(project: string): Permission[] {
  return [
    allow('me', 'Read', 'Update'),
    allow('projects', 'List'),
    allow(`projects/${project}`, 'Read', 'Retrieve'),
    allow(`projects/${project}/*`, 'List', 'Read', 'Add'),
    allow('units', 'List'),
    allow('units/?', 'Read'),
    allow('users', 'List', 'Read'),
    allow('companies', 'List'),
    allow('companies/?', 'Read'),
    allow('default-claims', 'List'),
    allow('default-claims/?', 'Read'),
  ];
}

function changeAll(project: string): Permission {
  return allow(`projects/${project}/buckets/?/docs/?`, 'Update');
}

function changeOwn(project: string): Permission {
  const condition: QueryNode = {
    type: 1,
    op: 'eq',
    args: [
      { type: 3, value: '_createdBy' },
      { type: 4, value: '$user.username' },
    ],
  };
  return { ...changeAll(project), actions: [{ name: 'Update', condition }] };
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

const supervise = ['harbour', 'depot'].flatMap((project) => [...fillIn(project), changeAll(project)]);

export const roles: Role[] = [
  { name: 'Administrator', label: 'Runs the tenant', permissions: [...supervise, ...administer] },
  { name: 'Inspector', permissions: [...fillIn('harbour'), changeOwn('harbour')] },
  { name: 'Previewer', permissions: [] },
  { name: 'Supervisor', permissions: supervise },
  { name: 'Visitor', label: 'Looks only', permissions: look('harbour') },
];
