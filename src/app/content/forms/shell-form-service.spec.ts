import { TestBed } from '@angular/core/testing';
import { RuntimeDefinition } from '@library/data/runtime-definition';
import { createIncident } from '../testing/incidents';
import { OwnPlatform } from '../testing/own-platform';
import { startContent } from '../testing/signed-in';
import { FormSaveResult } from './form-save-result';
import { ShellFormService } from './shell-form-service';

it('asks for its bucket first, and turns to another one when it is told', async () => {
  await startContent(await OwnPlatform.start(), [ShellFormService]);
  const service = TestBed.inject(ShellFormService);
  expect(() => service.getFormData('1')).toThrow('Set bucket first');
  const outcome = await service.save(createIncident(), {} as RuntimeDefinition);
  expect(outcome).toEqual({ result: FormSaveResult.Failed });

  service.init('incidents');
  const reports = await service.query();
  service.init('inspections');
  const bucketsOf = async (records: object[]) => [
    ...new Set(records.map((record) => Object(record)._bucket)),
  ];
  expect(await bucketsOf(reports)).toEqual(['incidents']);
  expect(await bucketsOf(await service.query())).toEqual(['inspections']);
});
