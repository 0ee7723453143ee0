import type { Permission, QueryNode, Role } from './shapes.ts';

function allow(path: string, ...actions: string[]): Permission {
  return { path: path.split('/'), actions: actions.map((name) => ({ name })) };
}

/** An action on records in which the field has the value, or what "$user." says of the caller. */
function allowWhere(path: string, action: string, field: string, value: string): Permission {
  const condition: QueryNode = {
    type: 1,
    op: 'eq',
    args: [
      { type: 3, value: field },
      { type: value.startsWith('$') ? 4 : 2, value },
    ],
  };
  return { path: path.split('/'), actions: [{ name: action, condition }] };
}

const me: Permission[] = [
  allow('me', 'Read'),
  {
    ...allow('me', 'Update'),
    fields: ['username', 'firstName', 'lastName', 'email', 'phone', 'password', 'claims.emergencyPhone'],
  },
];

/** The forms and records of a project; whose documents may be changed is said apart. */
function fillIn(project: string): Permission[] {
  return [
    ...me,
    allow('projects', 'List'),
    allow(`projects/${project}`, 'Read', 'Retrieve'),
    allow(`projects/${project}/*`, 'List', 'Read', 'Add'),
    allow('units', 'List'),
    allow('units/?', 'Read'),
    allow('companies', 'List'),
    allow('companies/?', 'Read'),
    allow('default-claims', 'List'),
    allow('default-claims/?', 'Read'),
  ];
}

const seeColleagues = allow('users', 'List', 'Read');

function changeAll(project: string): Permission {
  return allow(`projects/${project}/buckets/?/docs/?`, 'Update');
}

function changeOwn(project: string): Permission {
  return allowWhere(`projects/${project}/buckets/?/docs/?`, 'Update', '_createdBy', '$user.username');
}

/** What administrators may do besides. */
const administer: Permission[] = [
  allow('roles', 'List'),
  allow('users', 'Add', 'Invite', 'Update'),
  allowWhere('users', 'Delete', 'status', 'Pending'),
  allow('users/?/permissions', 'Read'),
  allow('companies', 'Add'),
  allow('companies/?', 'Update', 'Delete'),
];

/** Sees part of what is known of colleagues, and changes a little of it for those of the own company. */
const lead: Permission[] = [
  allow('roles', 'List'),
  ...[allow('users', 'List'), allow('users/?', 'Read')].map((permission) => ({
    ...permission,
    readFields: [
      ...['username', 'firstName', 'lastName', 'phone', 'company', 'manager', 'units', 'isActive', 'roles'],
      ...['claims.certificate', 'claims.machines', 'claims.firstAider'],
    ],
  })),
  {
    ...allowWhere('users/?', 'Update', 'company.id', '1'),
    fields: ['phone', 'units', 'claims.certificate'],
  },
  {
    ...allowWhere('users', 'Invite', 'company.id', '1'),
    fields: [
      ...['username', 'firstName', 'lastName', 'email', 'phone', 'company', 'units'],
      ...['roles.Inspector', 'claims.certificate'],
    ],
  },
  { ...allow('companies/?', 'Update'), fields: ['name'] },
];

/** Reads the pages of one project and its incident form, and sends nothing. */
function look(project: string): Permission[] {
  return [
    allow('me', 'Read'),
    allow('projects', 'List'),
    // A deployment that works from the device opens with the whole content.
    allow(`projects/${project}`, 'Read', 'Retrieve'),
    allow(`projects/${project}/structure`, 'Read'),
    allow(`projects/${project}/pages/?`, 'Read'),
    allow(`projects/${project}/forms/incident-report`, 'Read'),
    allow(`projects/${project}/buckets/incidents`, 'Read'),
    allow(`projects/${project}/buckets/incidents/docs`, 'List'),
    allow(`projects/${project}/buckets/incidents/docs/?`, 'Read'),
  ];
}

const supervise = [
  seeColleagues,
  ...['harbour', 'depot'].flatMap((project) => [...fillIn(project), changeAll(project)]),
];

export const roles: Role[] = [
  { name: 'Administrator', label: 'Runs the tenant', permissions: [...supervise, ...administer] },
  {
    name: 'Contractor',
    permissions: [...['harbour', 'depot', 'ferry'].flatMap(fillIn), changeOwn('ferry')],
  },
  { name: 'Inspector', permissions: [seeColleagues, ...fillIn('harbour'), changeOwn('harbour')] },
  { name: 'Previewer', permissions: [] },
  { name: 'Supervisor', permissions: supervise },
  {
    name: 'UnitLeader',
    label: 'Leads a unit',
    permissions: [...fillIn('harbour'), changeOwn('harbour'), ...lead],
  },
  { name: 'Visitor', label: 'Looks only', permissions: look('harbour') },
];
