import { TestBed } from '@angular/core/testing';
import { startCore } from '@app/core/testing/start-core';
import { ContentClient, Table } from '@sdk';
import { VeldraContent } from './veldra-content';

it('takes a table detail without a title for none', async () => {
  startCore();
  const read = vi.spyOn(ContentClient.prototype, 'getTable');
  const detailOf = async (title?: string) => {
    read.mockResolvedValue({ identifier: 't', detail: { title, fields: [] } } as unknown as Table);
    return (await TestBed.inject(VeldraContent).getTable('t')).detail;
  };
  expect(await detailOf('Incident')).toMatchObject({ title: 'Incident' });
  expect(await detailOf('')).toBeUndefined();
});
