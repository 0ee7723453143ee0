/*
 * Supplies the demo users, each built from shared defaults plus what sets that user apart, such as
 * a role, a due password change or a second factor. What they may do follows from their role
 * names, which must match those in `roles.ts`. A separate table describes them by username for the
 * start of the platform; the inactive `former` is not in it.
 */
import type { User } from './shapes.ts';

/** Every demo user has this password. */
export const demoPassword = 'veldra-demo-1';

/**
 * Spread first in each user, so that members written after it win: `enrolling` turns
 * `isMfaOptional` off and `former` turns `isActive` off. Users without claims of their own share
 * this one empty array, so adding to it in place would show in all of them.
 */
const common = { password: demoPassword, isActive: true, isMfaOptional: true, claims: [] };
/**
 * The role `UnitLeader` compares `company.id` with '1', so another id here would put these users
 * out of its reach.
 */
const harbourWorks = { id: '1', name: 'Harbour Works' };
const northCranes = { id: '2', name: 'North Cranes' };

export const users: User[] = [
  {
    ...common,
    id: '1',
    username: 'admin',
    firstName: 'Ada',
    lastName: 'Archer',
    email: 'ada@harbour-works.example',
    phone: '020 7946 0001',
    roles: ['Administrator', 'Inspector', 'Supervisor', 'Previewer'],
    company: harbourWorks,
  },
  {
    ...common,
    id: '2',
    username: 'inspector',
    firstName: 'Ivo',
    lastName: 'Ilić',
    email: 'ivo@harbour-works.example',
    roles: ['Inspector'],
    claims: [{ type: 'certificate', value: 'scaffolds' }],
    units: ['pier-a'],
    company: harbourWorks,
    manager: { id: '3', username: 'supervisor', firstName: 'Sara', lastName: 'Söder' },
  },
  {
    ...common,
    id: '3',
    username: 'supervisor',
    firstName: 'Sara',
    lastName: 'Söder',
    email: 'sara@harbour-works.example',
    roles: ['Supervisor'],
    units: ['quay'],
    company: harbourWorks,
  },
  {
    ...common,
    id: '4',
    username: 'visitor',
    firstName: 'Vera',
    lastName: "O'Neill",
    email: 'vera@north-cranes.example',
    roles: ['Visitor'],
    company: northCranes,
  },
  {
    ...common,
    id: '5',
    username: 'newcomer',
    firstName: 'Nils',
    email: 'nils@harbour-works.example',
    roles: ['Inspector'],
    changePasswordOnNextLogin: true,
  },
  {
    ...common,
    id: '6',
    username: 'careful',
    firstName: 'Carla',
    lastName: 'Conti',
    email: 'carla@harbour-works.example',
    roles: ['Inspector'],
    mfaSecret: 'JBSWY3DPEHPK3PXP',
  },
  {
    ...common,
    id: '7',
    username: 'enrolling',
    firstName: 'Erik',
    lastName: 'Ek',
    email: 'erik@harbour-works.example',
    roles: ['Inspector'],
    isMfaOptional: false,
  },
  {
    ...common,
    id: '8',
    username: 'former',
    firstName: 'Fay',
    lastName: 'Ford',
    email: 'fay@harbour-works.example',
    roles: ['Inspector'],
    isActive: false,
    lastActivationReason: 'hasLeft',
  },
];

/** What the start of the platform says about them. */
export const demoUsers: Record<string, string> = {
  admin: 'every role, two projects',
  supervisor: 'reviews what inspectors send, two projects',
  inspector: 'fills in forms, one project',
  visitor: 'may only look at incidents',
  newcomer: 'must change the password',
  careful: 'signs in with one-time codes',
  enrolling: 'must set up one-time codes',
};
