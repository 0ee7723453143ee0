/*
 * Opens projects in turn through one service, and counts how often it has what the device keeps
 * removed.
 */
import { TestBed } from '@angular/core/testing';
import { TenantClient } from '@sdk';
import { StoredContext } from '../context/stored-context';
import { forgetVisits, startCore } from '../testing/start-core';
import { KeptProjects, ProjectService } from './project-service';

it('gives back the room that a project may take on the device, unless it is kept there', async () => {
  const remove = vi.fn(async () => undefined);
  forgetVisits();
  startCore({ providers: [{ provide: KeptProjects, useValue: { holds: async () => true, remove } }] });
  const read = vi.spyOn(TestBed.inject(TenantClient), 'getProject');
  const [kept, other] = [
    { id: '7', name: 'Quay', offline: true },
    { id: '8', name: 'Pier' },
  ];
  TestBed.inject(StoredContext).project = kept;
  // The counts add up over the rounds: 7 as an offline project leaves 0, 7 without the flag makes
  // it 1, offline again adds nothing, and 8 makes it 2.
  for (const [answer, calls] of [
    [kept, 0],
    [{ id: '7', name: 'Quay' }, 1],
    [kept, 1],
    [other, 2],
  ] as const) {
    read.mockResolvedValue(answer);
    expect(await TestBed.inject(ProjectService).open(answer.id)).toBe(true);
    expect(remove).toHaveBeenCalledTimes(calls);
  }
});
