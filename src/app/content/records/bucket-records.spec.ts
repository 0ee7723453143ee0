import { TestBed } from '@angular/core/testing';
import { Config } from '@app/core/config/app-config';
import { RuntimeDefinition } from '@library/data/runtime-definition';
import { ErrorType, TenantSettings } from '@sdk';
import { FormDefinitions } from '../forms/form-definitions';
import { FormSaveResult } from '../forms/form-save-result';
import { OfflineQueue } from '../queue/offline-queue';
import { QueueDatabase } from '../queue/queue-database';
import { closing, createIncident } from '../testing/incidents';
import { OwnPlatform } from '../testing/own-platform';
import { signInAs, startContent } from '../testing/signed-in';
import { BucketRecords } from './bucket-records';
import { Records } from './records';

const { Conflict, Failed, Queued, Succeed } = FormSaveResult;
const answers = 'form-data/incidents';

let platform: OwnPlatform;
let incidents: BucketRecords;

beforeAll(async () => (platform = await OwnPlatform.start()));
beforeEach(async () => {
  vi.spyOn(console, 'log').mockReturnValue();
  vi.spyOn(console, 'warn').mockReturnValue();
  await startContent(platform);
  incidents = TestBed.inject(Records).of('incidents');
});

describe('a save', () => {
  let definition: RuntimeDefinition;
  let signals: string[];

  beforeEach(async () => {
    definition = await TestBed.inject(FormDefinitions).get('incident-report');
    signals = [];
    TestBed.inject(OfflineQueue).additions.subscribe(() => signals.push('added'));
    TestBed.inject(OfflineQueue).deletions.subscribe(() => signals.push('deleted'));
  });

  const isQueued = async (id: string) => !!(await TestBed.inject(OfflineQueue).getFormInfo(id));

  it('ends with the record as the platform has it', async () => {
    const incident = createIncident();
    const data = expect.objectContaining({ ...incident, _seqId: expect.any(String) }) as unknown;
    expect(await incidents.save(incident, definition)).toEqual({ result: Succeed, data });
    expect([await isQueued(incident.id), signals]).toEqual([false, ['deleted']]);
    const { _rev } = (await incidents.get(incident.id))!;
    expect(await incidents.getRevision(incident.id)).toBe(_rev);
  });

  it.each<[string, object, object]>([
    ['is queued while the platform cannot be reached', { drop: 'before' }, {}],
    ['is queued while the platform has a fault', { status: 500 }, {}],
    ['is queued with the reason when the platform refuses it', { status: 403 }, { code: 403 }],
    ['is queued with the reason when it is too large', { status: 413 }, { code: 413 }],
  ])('%s', async (_, fault, refusal) => {
    const incident = createIncident();
    await platform.failWhile(answers, fault, async () => {
      const outcome = await incidents.save(incident, definition);
      expect(outcome).toMatchObject({ result: Queued, ...('code' in refusal && { refusal }) });
      expect(outcome.refusal !== undefined).toBe('code' in refusal);
    });
    expect([await isQueued(incident.id), signals]).toEqual([true, ['added']]);
  });

  it('tells a conflict, and keeps the form until the user has decided', async () => {
    const { data } = await incidents.save(createIncident(), definition);
    await incidents.save({ ...data, ...closing }, definition);
    const late = { ...data!, ...closing, measures: 'Removed' };
    expect(await incidents.save(late, definition)).toEqual({ result: Conflict });
    expect(signals.at(-1)).toBe('added');
    const info = await TestBed.inject(OfflineQueue).getFormInfo(data!.id!);
    expect(info?.status).toBe('Conflicted');
  });

  it('fails when nothing could be stored', async () => {
    vi.spyOn(QueueDatabase.prototype, 'save').mockRejectedValue(new DOMException('', 'QuotaExceededError'));
    expect(await incidents.save(createIncident(), definition)).toEqual({ result: Failed });
    expect(signals).toEqual([]);
  });
});

it('refuses what the user may not see', async () => {
  await signInAs('visitor');
  const inspections = TestBed.inject(Records).of('inspections');
  const forbidden = { type: ErrorType.Forbidden };
  expect(() => inspections.get('1')).toThrow(expect.objectContaining(forbidden));
  expect(() => inspections.query()).toThrow(expect.objectContaining(forbidden));
  expect(await inspections.count()).toBeUndefined();
  TestBed.inject(Config).korvane.tenantSettings = {
    features: { indexing: true },
  } as unknown as TenantSettings;
  await expect(inspections.count()).rejects.toMatchObject(forbidden);
});
