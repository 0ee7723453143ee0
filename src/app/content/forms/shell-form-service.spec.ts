/*
 * Runs `ShellFormService` against a platform that is started once for all tests, while the content
 * is started anew before each. The tests of saving look at the outcome and also at the queue:
 * whether it still holds the form, and which additions and deletions it has signalled, in their
 * order.
 */
import { TestBed } from '@angular/core/testing';
import { RuntimeDefinition } from '@library/data/runtime-definition';
import { OfflineQueue } from '../queue/offline-queue';
import { QueueDatabase } from '../queue/queue-database';
import { FormSaveResult } from '../records/form-save-result';
import { closing, createIncident } from '../testing/incidents';
import { OwnPlatform } from '../testing/own-platform';
import { startContent } from '../testing/signed-in';
import { ShellFormService } from './shell-form-service';

const { Conflict, Failed, Queued, Succeed } = FormSaveResult;
const answers = 'form-data/incidents';

let platform: OwnPlatform;
let service: ShellFormService;

beforeAll(async () => (platform = await OwnPlatform.start()));
beforeEach(async () => {
  vi.spyOn(console, 'log').mockReturnValue();
  vi.spyOn(console, 'warn').mockReturnValue();
  await startContent(platform, [ShellFormService]);
  service = TestBed.inject(ShellFormService);
});

it('asks for its bucket first, and turns to another one when it is told', async () => {
  // Without a bucket `getFormData` throws at once instead of rejecting, hence the function around
  // it. `save` meets the same error inside its `try` and answers `Failed`.
  expect(() => service.getFormData('1')).toThrow('Set bucket first');
  expect(await service.save(createIncident(), {} as RuntimeDefinition)).toEqual({ result: Failed });
  for (const bucket of ['incidents', 'inspections']) {
    service.init(bucket);
    // The set leaves one entry per distinct bucket, so a foreign record fails the test, and so
    // does an empty answer.
    expect(new Set((await service.query()).map(({ _bucket }) => _bucket))).toEqual(new Set([bucket]));
  }
});

describe('a save', () => {
  let definition: RuntimeDefinition;
  let signals: string[];

  beforeEach(async () => {
    definition = await service.getFormDefinition('incident-report');
    service.init('incidents');
    signals = [];
    TestBed.inject(OfflineQueue).additions.subscribe(() => signals.push('added'));
    TestBed.inject(OfflineQueue).deletions.subscribe(() => signals.push('deleted'));
  });

  const isQueued = async (id: string) => !!(await TestBed.inject(OfflineQueue).getFormInfo(id));

  it('ends with the record as the platform has it', async () => {
    const incident = createIncident();
    // What was sent has to come back unchanged, while any string will do for `_seqId`.
    const data = expect.objectContaining({ ...incident, _seqId: expect.any(String) }) as unknown;
    expect(await service.save(incident, definition)).toEqual({ result: Succeed, data });
    // A lone 'deleted' is expected here: a save that reaches the platform at once doesn't signal
    // an addition.
    expect([await isQueued(incident.id), signals]).toEqual([false, ['deleted']]);
    const { _rev } = (await service.getFormData(incident.id))!;
    expect(await service.getFormDataRevision(incident.id)).toBe(_rev);
  });

  // Each row has a title, the fault that the platform plays, and the refusal to expect. An empty
  // refusal means that the outcome must not have one.
  it.each<[string, object, object]>([
    ['is queued while the platform cannot be reached', { drop: 'before' }, {}],
    ['is queued while the platform has a fault', { status: 500 }, {}],
    ['is queued with the reason when the platform refuses it', { status: 403 }, { code: 403 }],
    ['is queued with the reason when it is too large', { status: 413 }, { code: 413 }],
  ])('%s', async (_, fault, refusal) => {
    const incident = createIncident();
    await platform.failWhile(answers, fault, async () => {
      const outcome = await service.save(incident, definition);
      expect(outcome).toMatchObject({ result: Queued, ...('code' in refusal && { refusal }) });
      // `toMatchObject` overlooks surplus properties, so a refusal that nobody expected would show
      // up only here.
      expect(outcome.refusal !== undefined).toBe('code' in refusal);
    });
    expect([await isQueued(incident.id), signals]).toEqual([true, ['added']]);
  });

  it('tells a conflict, and keeps the form until the user has decided', async () => {
    const { data } = await service.save(createIncident(), definition);
    // This save moves the platform on while `data` stays as it was, so `late` builds on an
    // outdated record and runs into the conflict.
    await service.save({ ...data, ...closing }, definition);
    const late = { ...data!, ...closing, measures: 'Removed' };
    expect(await service.save(late, definition)).toEqual({ result: Conflict });
    // The two earlier saves have left signals too, so just the last one counts: no deletion may
    // follow the addition.
    expect(signals.at(-1)).toBe('added');
    const info = await TestBed.inject(OfflineQueue).getFormInfo(data!.id!);
    expect(info?.status).toBe('Conflicted');
  });

  it('fails when nothing could be stored', async () => {
    // Spying on the prototype reaches the database object that the queue makes for itself.
    vi.spyOn(QueueDatabase.prototype, 'save').mockRejectedValue(new DOMException('', 'QuotaExceededError'));
    expect(await service.save(createIncident(), definition)).toEqual({ result: Failed });
    expect(signals).toEqual([]);
  });
});
