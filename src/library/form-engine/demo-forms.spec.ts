/*
 * Takes whole forms through their workflow as different users, with the records saved between the
 * steps. `startWork` signs a user in and returns `open`, which makes a `Scenario` of a form and
 * perhaps a record, and `store`, which saves what an action gave and starts the same scenario
 * again on the saved record. The first test hands one record back and forth between two scenarios.
 * The second group opens records, leaves them again and compares their JSON text.
 */
import { FormData } from '@sdk';
import { DataDisplayService } from '@library/data/display/data-display-service';
import { FormRevisionService } from './revisions/form-revision-service';
import { signInTo } from './testing/demo-user';
import { answerEvery } from './testing/every-answer';
import { Scenario } from './testing/scenario';

/** Opens the platform's forms and stores what they give. */
async function startWork(username: string, ...roles: string[]) {
  const { getForm, recordsOf, providers } = await signInTo(username);
  // Stands last among the providers and so wins over an earlier one for the same service: each
  // template expression gives an empty text here.
  const display = { provide: DataDisplayService, useValue: { displayForTemplateExpression: () => '' } };
  return {
    recordsOf,
    open: async (form: string, record?: FormData) =>
      Scenario.open(await getForm(form), { roles, record, providers: [...providers, display] }),
    store: async (form: Scenario, record?: FormData) => {
      // `take` gives undefined when the form refuses an action. Stopping here names the cause
      // instead of failing on `_rev` below.
      if (!record) throw new Error('The form refused the action');
      const records = recordsOf(form.definition.bucket!);
      await form.start(await records.save(record, { revision: record._rev }));
    },
  };
}

it('An inspection goes to the supervisor, comes back and is approved', async () => {
  const inspector = await startWork('inspector', 'Inspector');
  const form = await inspector.open('site-inspection');
  expect(form.actions).toEqual(['Submit', 'Save']);
  await inspector.store(form, await form.take('Save'));
  expect(await form.take('Submit', {})).toBeUndefined();
  const answers = { site: { _id: 1, _display: 'Bridge deck' }, access: 'good', scaffolds: 'fair' };
  for (const [name, answer] of Object.entries(answers)) await form.answer(name, answer);
  await form.answer('hazardFound', true);
  expect(form.isVisible('hazardDescription')).toBe(true);
  // The description has just become visible and has no answer yet, so the form refuses. Taking the
  // hazard back lets the same action through.
  expect(await form.take('Submit')).toBeUndefined();
  await form.answer('hazardFound', false);
  await inspector.store(form, await form.take('Submit', { remark: 'Windy' }));
  expect([form.isVisible('site'), form.isEnabled('site'), form.actions]).toEqual([true, false, []]);

  const supervisor = await startWork('supervisor', 'Supervisor');
  const review = await supervisor.open('site-inspection', form.record);
  await supervisor.store(review, await review.take('Return', { returnReason: 'Which crane?' }));

  // The inspector's scenario still holds the record from before the return, with no actions left,
  // so it must start again on what the supervisor stored.
  await form.start(review.record);
  await form.answer('workers', 3);
  await inspector.store(form, await form.take('Submit', { remark: 'The blue one' }));

  await review.start(form.record);
  await review.answer('overall', 'poor');
  await review.answer('followUp', '2000-01-01');
  expect(await review.take('Approve')).toBeUndefined();
  await review.answer('overall', 'good');
  await supervisor.store(review, await review.take('Approve'));
  expect(review.record).toMatchObject({ _state: 'Approved', _result: 'Approved' });
  expect(review.record).not.toHaveProperty('followUp');

  const section = review.definition.identifierFieldMap.get('inspection')!;
  const past = await review.injector.get(FormRevisionService).getRevisionData(section);
  expect(past.map(({ formData }) => formData['remark'])).toEqual(['Windy', 'The blue one']);
});

describe('A record that is only looked at stays the same to the last character', () => {
  const expectSame = async (record: FormData, open: (record: FormData) => Promise<Scenario>) => {
    record._openedAt = 'once';
    // The text is taken after `_openedAt` is set, so that mark has to survive, too. It also shows
    // keys that were added or changed their order.
    const before = JSON.stringify(record);
    const form = await open(record);
    form.leave();
    await form.settle();
    expect(JSON.stringify(record)).toBe(before);
  };

  // `it.each` spreads a row over the parameters, hence the extra brackets: the row [['Inspector']]
  // gives roles = ['Inspector'].
  it.each([[['Inspector']], [['Supervisor']], [['Visitor']]])('in each state, by %s', async (roles) => {
    const user = await startWork('admin', ...roles);
    for (const [bucket, form] of [
      ['inspections', 'site-inspection'],
      ['incidents', 'incident-report'],
    ]) {
      const records = await user.recordsOf(bucket).query();
      // Without records the loop below would pass without comparing anything.
      expect(records.length).toBeGreaterThan(0);
      for (const record of records) await expectSame(record, (stored) => user.open(form, stored));
    }
  });

  it('with an answer of every kind', async () => {
    const user = await startWork('admin', 'Administrator');
    const { definition, record } = await user.open('every-field');
    Object.assign(record, answerEvery(definition._original));
    await expectSame(record, (stored) => user.open('every-field', stored));
  });
});
