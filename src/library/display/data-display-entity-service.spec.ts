/*
 * Checks how single properties and whole lists of properties of a user or company become texts and
 * description items. One user and one set of descriptors serve all tests, which works only because
 * the service leaves the user unchanged. The service is made anew for each test.
 */
import { TestBed } from '@angular/core/testing';
import { Company, CompanyStatus, FieldType, UserInfo } from '@sdk';
import { DataPropertyDescriptor } from '@library/data/descriptors/data-descriptor';
import { DataDisplayEntityService } from './data-display-entity-service';
import { setUpDisplay } from './testing/set-up-display';

/**
 * The label differs from the identifier, so the tests can tell that a term comes from the
 * descriptor.
 */
const property = (identifier: string, type: FieldType) =>
  ({ identifier, type, label: identifier.toUpperCase() }) as DataPropertyDescriptor;

/**
 * Some types differ on purpose from what the user holds: manager and company are described as text
 * but stored as objects, and the claim is described as a number but holds the text '7'.
 */
const properties = [
  property('id', FieldType.Text),
  property('email', FieldType.Email),
  property('roles', FieldType.MultiChoice),
  property('status', FieldType.Choice),
  property('isMfaEnabled', FieldType.Bool),
  property('manager', FieldType.Text),
  property('company', FieldType.Text),
  property('company.name', FieldType.Text),
  property('createdAt', FieldType.DateTime),
  property('unitPaths', FieldType.Text),
  property('claims.site-code', FieldType.Number),
  property('gone', FieldType.Text),
];
const descriptors = new Map(properties.map((item) => [item.identifier, item]));

const user: UserInfo = {
  id: '1',
  username: 'ada',
  email: 'ada@works.example',
  roles: ['Editor', 'admin', 'Viewer'],
  isActive: false,
  isMfaEnabled: false,
  manager: { id: '2', username: 'sara', firstName: 'Sara', lastName: 'Söder' },
  company: { id: '3', name: 'Works', status: CompanyStatus.Active },
  createdAt: '2024-03-31T10:00:00.000+00:00',
  unitPaths: [[{ id: 'quay', label: 'Quay' }], [{ id: 'yard', label: 'Yard' }]],
  claims: [{ type: 'site-code', value: '7' }],
};

let service: DataDisplayEntityService;
beforeEach(() => {
  setUpDisplay();
  service = TestBed.inject(DataDisplayEntityService);
});

// Roles are sorted without regard to case, one to a line. The user stores no status, so 'Pending'
// can only come from the amended copy. For the date just the day is matched, as the rest of the
// text isn't the point here.
it.each([
  ['roles', 'admin\r\nEditor\r\nViewer'],
  ['status', 'Pending'],
  ['isMfaEnabled', 'No'],
  ['manager', 'Sara Söder'],
  ['company', 'Works'],
  ['company.name', 'Works'],
  ['createdAt', expect.stringContaining('31 Mar, 2024')],
  ['unitPaths', 'Quay\r\nYard'],
  ['claims.site-code', '7'],
  ['gone', undefined],
])('shows the %s of a user', (identifier, text) => {
  const warn = vi.spyOn(console, 'warn');
  expect(service.displayUserPropertyAsString(user, descriptors.get(identifier))).toEqual(text);
  // A property that the user lacks, such as 'gone', is ordinary and must not be reported.
  expect(warn).not.toHaveBeenCalled();
});

it('describes users and companies with the colours of their states', () => {
  // The items must follow this order and not that of the user's members; 'unknown' has no
  // descriptor and drops out.
  const identifiersWhitelist = ['isMfaEnabled', 'status', 'unknown', 'email'];
  const before = structuredClone(user);
  expect(service.displayUserAsDescriptionItems(user, descriptors, { identifiersWhitelist })).toEqual([
    { term: 'ISMFAENABLED', data: { label: 'No', colour: 'warning' } },
    { term: 'STATUS', data: { label: 'Pending', colour: 'warning' } },
    {
      term: 'EMAIL',
      data: { href: 'mailto:ada@works.example', label: 'ada@works.example', target: '_blank' },
    },
  ]);
  // The amended status and claims must stay in the service's own copy.
  expect(user).toEqual(before);
  const company: Company = { id: '3', name: 'Works', status: CompanyStatus.Active };
  // Without a whitelist the company's own keys are used. Its `name` has no descriptor here, since
  // only 'company.name' is described, so two of the three members are left.
  expect(service.displayCompanyAsDescriptionItems(company, descriptors)).toEqual([
    { term: 'ID', data: '3' },
    { term: 'STATUS', data: { label: 'Active', colour: 'success' } },
  ]);
});

// A missing descriptor or entity gives undefined for a single property, but a list of items is
// empty and never undefined.
it('gives nothing for nothing', () => {
  expect(service.displayUserPropertyAsString(user)).toBeUndefined();
  expect(service.displayUserPropertyAsDescriptionItem(null, properties[0])).toBeUndefined();
  expect(service.displayCompanyPropertyAsString(undefined, properties[0])).toBeUndefined();
  expect(service.displayUserAsDescriptionItems(user)).toEqual([]);
});
