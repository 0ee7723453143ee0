import { Injector, runInInjectionContext } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Records } from '@app/content/records/records';
import { TableContainerManager } from '@library/filters-tables/container/table-container-manager';
import { Query } from '@sdk';
import { resetPlatform } from '@sdk/testing/local-platform';
import { Subject } from 'rxjs';
import { startTables } from '../testing/start-tables';
import { openTableDetail } from './open-table-detail';

it('tells the list what a record is by now', async () => {
  await resetPlatform();
  const seenItem = new Subject<object>();
  await startTables('supervisor', [{ provide: TableContainerManager, useValue: { seenItem } }]);
  const [record] = await TestBed.inject(Records).of('inspections').query(new Query().limit(1));
  // The subject does not replay, so the listener has to subscribe before the page is opened.
  const seen = vi.fn();
  seenItem.subscribe(seen);
  await runInInjectionContext(TestBed.inject(Injector), () =>
    openTableDetail({ identifier: 'sites-inspected', id: record.id }),
  );
  // One call with the equal record is expected; a repeated report would fail as well.
  expect(seen.mock.calls).toEqual([[record]]);
});
