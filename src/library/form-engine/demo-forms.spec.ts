import {
  Client,
  ContentClient,
  FieldType,
  FormData,
  FormDataClient,
  ProjectContentOptions,
  PublishedContent,
  TenantClient,
} from '@sdk';
import { project, signIn } from '@sdk/testing/local-platform';
import { DataDisplayService } from '@library/data/display/data-display-service';
import { DataLoaderFactory } from '@library/data/loaders/data-loader-factory';
import { DataSourceConverter } from '@library/data/sources/data-source-converter';
import { FormSettings } from './form/form-settings';
import { KnFormSettings } from './form/kn-form-settings';
import { FormRevisionService } from './revisions/form-revision-service';
import { Scenario } from './testing/scenario';

/** A user at work: opens the platform's forms and stores what they give. */
async function signInTo(username: string, ...roles: string[]) {
  const { client } = await signIn(username);
  const tenant = new TenantClient(client);
  const content = new ContentClient(client, tenant, project);
  const providers = [
    { provide: Client, useValue: client },
    { provide: TenantClient, useValue: tenant },
    { provide: PublishedContent, useValue: content },
    { provide: ProjectContentOptions, useValue: project },
    { provide: DataDisplayService, useValue: { displayForTemplateExpression: () => '' } },
    DataSourceConverter,
    DataLoaderFactory,
    KnFormSettings,
    { provide: FormSettings, useExisting: KnFormSettings },
  ];
  const recordsOf = (bucket: string) => new FormDataClient(client, { ...project, bucket });
  return {
    recordsOf,
    open: async (form: string, record?: FormData) =>
      Scenario.open(await content.getForm(form), { roles, record, providers }),
    store: async (form: Scenario, record?: FormData) => {
      if (!record) throw new Error('The form refused the action');
      const records = recordsOf(form.definition.bucket!);
      await form.start(await records.save(record, { revision: record._rev }));
    },
  };
}

it('An inspection goes to the supervisor, comes back and is approved', async () => {
  const inspector = await signInTo('inspector', 'Inspector');
  const form = await inspector.open('site-inspection');
  expect(form.actions).toEqual(['Submit', 'Save']);
  await inspector.store(form, await form.take('Save'));
  expect(await form.take('Submit', {})).toBeUndefined();
  const answers = { site: { _id: 1, _display: 'Bridge deck' }, access: 'good', scaffolds: 'fair' };
  for (const [name, answer] of Object.entries(answers)) await form.answer(name, answer);
  await form.answer('hazardFound', true);
  expect(form.isVisible('hazardDescription')).toBe(true);
  expect(await form.take('Submit')).toBeUndefined();
  await form.answer('hazardFound', false);
  await inspector.store(form, await form.take('Submit', { remark: 'Windy' }));
  expect([form.isVisible('site'), form.isEnabled('site'), form.actions]).toEqual([true, false, []]);

  const supervisor = await signInTo('supervisor', 'Supervisor');
  const review = await supervisor.open('site-inspection', form.record);
  await supervisor.store(review, await review.take('Return', { returnReason: 'Which crane?' }));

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
    const before = JSON.stringify(record);
    const form = await open(record);
    form.leave();
    await form.settle();
    expect(JSON.stringify(record)).toBe(before);
  };

  it.each([[['Inspector']], [['Supervisor']], [['Visitor']]])('in each state, by %s', async (roles) => {
    const user = await signInTo('admin', ...roles);
    for (const [bucket, form] of [
      ['inspections', 'site-inspection'],
      ['incidents', 'incident-report'],
    ]) {
      const records = await user.recordsOf(bucket).query();
      expect(records.length).toBeGreaterThan(0);
      for (const record of records) await expectSame(record, (stored) => user.open(form, stored));
    }
  });

  it('with an answer of every kind', async () => {
    const seed = { _id: 'a', _display: 'Anchor' };
    const unit = { id: 'quay', label: 'Quay', path: [{ id: 'quay', label: 'Quay' }] };
    const file = { id: 'f', name: 'plan.pdf' };
    const answers: Partial<Record<FieldType, unknown>> = {
      Text: 'one',
      MultiText: 'one\ntwo',
      Phone: '0207946000',
      Email: 'a@b.example',
      Website: 'www.b.example',
      Number: 1,
      Cost: { amount: 150, currency: 'GBP' },
      Bool: false,
      Date: '2024-02-29',
      Time: '02:30:00',
      DateTime: '2024-03-31T02:30:00',
      ZonedDateTime: { value: '2024-03-31T02:30:00.000+00:00', tz: 'Europe/Rome' },
      Choice: 's',
      MultiChoice: ['s', 'm'],
      Lookup: seed,
      Address: { city: 'Oslo', lat: 59.9, lng: 10.7 },
      GeoLocation: { lat: 0, lng: 10.7 },
      Hierarchy: unit,
      ImageList: [file],
      FileList: [],
      Link: { type: 'Form', id: 'f', label: 'Form' },
      Signature: 'data:image/png;base64,AA==',
      Repeat: [{ _id: '1', toolName: 'Saw', toolCount: null, toolDefect: 'Blunt' }],
      Step: { _lastViewedAt: '2024-02-29T10:00:00.000+00:00' },
    };
    const user = await signInTo('admin', 'Administrator');
    const { definition, record } = await user.open('every-field');
    for (const [name, { type }] of definition.identifierFieldMap) {
      if (type in answers) record[name] = structuredClone(answers[type]);
    }
    await expectSame(record, (stored) => user.open('every-field', stored));
  });
});
