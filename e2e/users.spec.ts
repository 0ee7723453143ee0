/*
 * Drives the user screens in a browser and then checks what the local platform holds, not just
 * what the page says. Each test calls `enter`, which resets the platform that a worker's tests
 * share, so no test sees the users that another has made. `usersOf` turns the platform's users
 * into a map of detached copies, which can be taken before and after a change and compared whole.
 * Where passwords are typed or uploaded, `follow` gathers console output from the start and
 * `expectSecrecy` searches it at the end.
 */
import { writeFile } from 'node:fs/promises';
import type { Page } from '@playwright/test';
import type { User } from '../local-platform/content/shapes.ts';
import type { RunningPlatform } from '../local-platform/platform.ts';
import { rememberSignIn } from './earlier-visit.ts';
import { expect, test } from './test.ts';

const phone = { width: 390, height: 844 };
const heading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true });
/**
 * The last match is pressed because a dialog may repeat a button of the page behind it, such as
 * "Add". The exact name keeps "Add" from also finding "Add User".
 */
const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).last().click();
const isSaved = (page: Page, text: string | RegExp) => expect(page.getByText(text)).toBeVisible();

/** Everything that the platform knows of the users, by their names; it keeps claims in any order. */
const usersOf = ({ state }: RunningPlatform) =>
  new Map(
    state.content.users.map(({ claims, units = [], ...user }) => {
      // Sorts by type and then value, in a copy, so the platform's own list keeps its order.
      // Expected claims must be written in this order: `localeCompare` puts "certificate cranes"
      // before "Office Perth", though a comparison of character codes would put the capital first.
      const sorted = claims.toSorted((a, b) => `${a.type} ${a.value}`.localeCompare(`${b.type} ${b.value}`));
      // The trip through JSON cuts the copy loose from the platform's state, so a map taken before
      // a save keeps the old values. Missing units become an empty list, and the two then compare
      // as equal.
      return [user.username, JSON.parse(JSON.stringify({ ...user, claims: sorted, units })) as User];
    }),
  );

/**
 * The sign-in is put in place before the first `goto`, so that the application finds it when it
 * starts. The address goes behind the hash: "people/2" opens `/#/people/2`.
 */
async function enter(page: Page, platform: RunningPlatform, username: string, address: string) {
  platform.reset();
  await rememberSignIn(page, platform.url, { username });
  await page.goto(`/#/${address}`);
}

/** Nobody finds a password in what the browser keeps or has written down. */
async function expectSecrecy(page: Page, logs: string[], ...secrets: string[]) {
  // Runs in the page and reads the storage of the origin that is open, so the application must
  // still be showing. Spreading turns both storages into plain objects that JSON can write out.
  const stored = await page.evaluate(() => JSON.stringify([{ ...localStorage }, { ...sessionStorage }]));
  for (const secret of secrets) expect([stored, ...logs].join()).not.toContain(secret);
}

/**
 * Has to be called before `enter`, since messages from before the listener are lost. The returned
 * array goes on filling while the test runs.
 */
const follow = (page: Page) => {
  const logs: string[] = [];
  page.on('console', (message) => logs.push(message.text()));
  return logs;
};

test('three people are invited by hand, with what is given to all of them', async ({ page, platform }) => {
  await page.setViewportSize(phone);
  await enter(page, platform, 'admin', 'people');
  await press(page, 'Add');
  await press(page, 'Invite');
  for (const name of ['ann', 'bo', 'cy']) {
    await press(page, 'Add User');
    await page.getByLabel('First Name').fill(name);
    // From here the keyboard alone is used, so "Lee" lands in whichever field comes next in the
    // order of focus.
    await page.keyboard.press('Tab');
    await page.keyboard.type('Lee');
    // An address that somebody has is refused.
    await page.getByLabel('Email').fill('ada@harbour-works.example');
    await press(page, 'Add');
    await expect(page.getByText('Email address must be unique')).toBeVisible();
    await page.getByLabel('Email').fill(`${name}@x.example`);
    await page.keyboard.press('Enter');
    // The next round waits until the dialog is gone, or `press` could still find the buttons of
    // the one that is closing.
    await expect(page.getByRole('dialog')).toBeHidden();
  }
  // A second press at the same place counts for nothing so soon, and only a test is so quick.
  await page.getByRole('button', { name: 'Invite', exact: true }).press('Enter');
  // The first attempt is made without a role on purpose; the form must stay open and take the
  // choices that follow.
  await expect(page.getByText('Select at least one role')).toBeVisible();
  await page.getByRole('combobox', { name: 'Roles' }).fill('insp');
  await page.getByRole('option', { name: 'Inspector' }).click();
  await page.getByLabel('Certificate').selectOption('Cranes');
  await page.getByLabel('Locker').fill('B 12');
  await press(page, 'Invite');
  await isSaved(page, 'Successfully invited 3 users');
  await expect(page.getByText('cy@x.example').first()).toBeVisible();
  const users = usersOf(platform);
  for (const name of ['ann', 'bo', 'cy']) {
    // The map is keyed by username, so finding the person here also shows that the invitation made
    // the address the username. Every one of the three must carry the role and claims that were
    // entered once.
    expect(users.get(`${name}@x.example`)).toMatchObject({
      firstName: name,
      roles: ['Inspector'],
      claims: [
        { type: 'certificate', value: 'cranes' },
        { type: 'locker', value: 'B 12' },
      ],
    });
  }
});

test('five hundred people come from a file, and those with mistakes once these are put right', async ({
  page,
  platform,
}) => {
  const logs = follow(page);
  const rows = Array.from({ length: 500 }, (_, place) => {
    // Places 7, 207 and 407 leave a remainder of 7 and get nine characters where twelve are
    // needed. That is three rows of 500, hence the 497 in the message below.
    const password = place % 200 === 7 ? 'too-short' : 'long-enough-1';
    // The empty cell is the phone number. Quoted cells hold several values with commas between
    // them, which must not be taken for further columns.
    return `p${place},Pat,Lee ${place},p${place}@x.example,,${password},"Inspector,Visitor","pier-a,yard",cranes,"Sydney,Perth"`;
  });
  const header = 'Username,FirstName,LastName,Email,Phone,Password,Roles,Units,Certificate,Office';
  // Starts with a byte order mark and ends lines with CRLF, as spreadsheet programs do. If the
  // mark were kept, the first column would not be called "Username".
  const buffer = Buffer.from(`\uFEFF${[header, ...rows].join('\r\n')}`);
  await enter(page, platform, 'admin', 'people/create-user/upload-advanced-csv');
  await page.locator('input[type=file]').setInputFiles({ name: 'people.csv', mimeType: 'text/csv', buffer });
  await press(page, 'Create');
  await isSaved(page, 'Created 497 out of 500 users. Check errors.');
  for (const name of ['p7', 'p207', 'p407']) {
    await page.getByRole('button', { name: `Edit ${name}`, exact: true }).click();
    await expect(page.getByText('New Password must have at least 12 characters')).toBeVisible();
    await page.getByRole('textbox', { name: 'Password' }).fill('long-enough-1');
    await press(page, 'Edit');
    await expect(page.getByRole('dialog')).toBeHidden();
  }
  await press(page, 'Create');
  await expect(heading(page, 'People')).toBeVisible();
  const users = usersOf(platform);
  for (let place = 0; place < 500; place++) {
    // A user who is missing makes the destructuring throw, so the loop also proves that all 500
    // exist, the three corrected ones included.
    const { roles, units, claims, password } = users.get(`p${place}`)!;
    expect([roles, units, password]).toEqual([['Inspector', 'Visitor'], ['pier-a', 'yard'], 'long-enough-1']);
    // The one Office cell "Sydney,Perth" becomes two claims, which `usersOf` has sorted, so Perth
    // comes first.
    expect(claims).toEqual([
      { type: 'certificate', value: 'cranes' },
      { type: 'Office', value: 'Perth' },
      { type: 'Office', value: 'Sydney' },
    ]);
  }
  await expectSecrecy(page, logs, 'long-enough-1', 'too-short');
});

test('a file that was corrected after it was chosen is asked for again, in sight', async ({
  page,
  platform,
}, info) => {
  // The output folder belongs to this test run alone, so parallel workers do not write over each
  // other's file.
  const file = info.outputPath('people.csv');
  const write = (user: string) => writeFile(file, `Username,Password,Roles\n${user}`);
  // Hands over a path and not a buffer, so that the browser refers to the file on disk and a later
  // `write` changes it under the page's feet.
  const choose = () => page.locator('input[type=file]').setInputFiles(file);
  await page.setViewportSize(phone);
  await enter(page, platform, 'admin', 'people/create-user/upload-basic-csv');
  await write('pat,short,Inspector');
  await choose();
  await write('pat,long-enough-1,Inspector');
  await press(page, 'Create');
  // Nothing lies over it, be it the bar of actions or another message.
  await page.getByText('Please choose it again').click({ trial: true });
  await choose();
  await press(page, 'Create');
  await isSaved(page, 'Successfully created 1 users');
  expect(usersOf(platform).get('pat')).toMatchObject({ isActive: true, roles: ['Inspector'] });
});

test('who may change little changes nothing else', async ({ page, platform }) => {
  await enter(page, platform, 'leader', 'people');
  const before = usersOf(platform);
  await page.getByRole('link', { name: 'inspector' }).first().click();
  await page.getByLabel('Phone', { exact: true }).fill('020 1');
  await page.getByLabel('Certificate').selectOption('Cranes');
  await press(page, 'Save & Close');
  await isSaved(page, 'Saved');
  const inspector = before.get('inspector')!;
  // Only the value of the certificate may differ; the other claims are expected just as they were.
  const claims = inspector.claims.map((claim) =>
    claim.type === 'certificate' ? { ...claim, value: 'cranes' } : claim,
  );
  // Compares the whole record, so a member that this user cannot edit and the save has dropped or
  // altered would show.
  expect(usersOf(platform).get('inspector')).toEqual({ ...inspector, phone: '020 1', claims });

  await page.goto('/#/companies/2');
  await page.getByLabel('Name').fill('West Cranes');
  await press(page, 'Save');
  await isSaved(page, 'Company saved');
  expect(platform.state.content.companies[1]).toEqual({
    id: '2',
    name: 'West Cranes',
    status: 'Active',
    claims: [{ type: 'insuredUntil', value: '2027-06-30' }],
  });
});

test('who goes elsewhere during a save gets there, and is asked only when the save has failed', async ({
  page,
  platform,
}) => {
  await enter(page, platform, 'admin', 'people/2');
  const question = page.getByRole('dialog', { name: 'Leave Without Saving' });
  // Within this test the name means the input and hides the screen size of the same name.
  const phone = page.getByLabel('Phone', { exact: true });
  // Leaves the page while a save is held up. The inert form shows that the save is running, and
  // `save.left` at 0 that the platform has met the fault; clearing the faults sooner could remove
  // it before the request arrives. The argument is spread last, so `{ status: 500 }` makes the
  // delayed save fail and `{}` lets it succeed.
  const saveAndGo = async (fault: object) => {
    const { faults } = platform.state;
    const save = faults.add({ path: '/v0/users/2', method: 'PUT', delay: 60_000, ...fault });
    await phone.fill('020 1');
    await press(page, 'Save & Close');
    await expect(page.locator('form[inert]')).toBeVisible();
    // Changing the hash inside the page moves the router without loading the document anew, so the
    // running save lives on.
    await page.evaluate(() => (location.hash = '#/companies'));
    await expect.poll(() => save.left).toBe(0);
    faults.clear();
  };
  await saveAndGo({ status: 500 });
  await expect(question).toBeVisible();
  await press(page, "Don't Leave");
  await expect(phone).toHaveValue('020 1');
  await saveAndGo({});
  // Arrival is awaited first, because the question is also hidden before the save has ended and
  // would prove nothing then.
  await expect(heading(page, 'Companies')).toBeVisible();
  await expect(question).toBeHidden();
  expect(usersOf(platform).get('inspector')!.phone).toBe('020 1');
});

test('one’s own record keeps the projects that it opens', async ({ page, platform }) => {
  const logs = follow(page);
  await enter(page, platform, 'contractor', 'user-profile');
  const before = usersOf(platform).get('contractor')!;
  await page.getByLabel('Phone', { exact: true }).fill('020 1');
  await page.getByText('Edit Password').click();
  await page.getByRole('textbox', { name: 'Old Password' }).fill('veldra-demo-1');
  // The exact name is needed here, as "Password" is also part of "Old Password".
  await page.getByRole('textbox', { name: 'Password', exact: true }).fill('long-enough-1');
  await press(page, 'Save');
  await isSaved(page, 'Saved');
  const after = usersOf(platform).get('contractor')!;
  // Everything but the two edited members must equal the earlier copy, so whatever else the record
  // holds has to survive the save.
  expect(after).toEqual({ ...before, phone: '020 1', password: 'long-enough-1' });
  await expectSecrecy(page, logs, 'long-enough-1', 'veldra-demo-1');
});
