/*
 * Runs values through the application's display service and compares what comes out with what a
 * template should get. One table covers links to content, where the answer is a route, a viewer,
 * an attachment or an address outside. The other covers a data seed whose visible number may
 * become a link, stay plain text or vanish, depending on its source and on the permission to read.
 */
import { TestBed } from '@angular/core/testing';
import { StoredContext } from '@app/core/context/stored-context';
import { Permissions } from '@app/core/permissions/permissions';
import { startCore } from '@app/core/testing/start-core';
import { DataDisplayDataSeedValue } from '@library/data/display/data-display-value';
import { RecordsSourceConfig } from '@library/data/sources/source-config';
import { DataSourceType, DataType, LinkContentType } from '@sdk';
import { ShellDataDisplayService } from './shell-data-display-service';

const { Attachment, Form, Page, Url } = LinkContentType;

// The override answers the first three rows itself. A plain attachment and a URL fall through to
// the base class, so the last two rows also pin that the override leaves these alone.
it.each([
  [{ type: Form }, { label: 'Home', routerLink: ['/', 'p1'] }],
  [{ type: Page }, { label: 'Home', routerLink: ['/', 'p1'] }],
  [
    { type: Attachment, useViewer: true },
    { label: 'Home', pdfAttachmentId: 'p1' },
  ],
  [{ type: Attachment }, { label: 'Home', attachmentId: 'p1', displayAsLink: true }],
  [{ type: Url }, { label: 'Home', href: 'p1', displayAsLink: true, target: '_blank' }],
])('a link to %o leads where the application can show it', (link, expected) => {
  startCore();
  const info = { type: DataType.Link, hideType: true };
  const value = { id: 'p1', label: 'Home', ...link };
  expect(TestBed.inject(ShellDataDisplayService).displayAsDataDisplayValue(value, info)).toEqual(expected);
});

it.each([
  [
    DataSourceType.Bucket,
    true,
    { label: 'INC-7', routerLink: ['/', 'form-data', 'dives', 'd7'], target: '_blank' },
  ],
  [DataSourceType.Bucket, false, undefined],
  [DataSourceType.Collection, false, 'INC-7'],
] as const)('the number of a record from a %s, readable: %s, shows as %o', (type, granted, expected) => {
  startCore();
  // Without a project the service hands the seed back unchanged, and both bucket rows would show
  // the plain number.
  TestBed.inject(StoredContext).project = { id: 'harbour', name: 'Harbour' };
  // For the collection this refusal goes unasked: only buckets get as far as the permission check,
  // so INC-7 stays readable there.
  vi.spyOn(TestBed.inject(Permissions), 'may').mockReturnValue(granted);
  const number = { from: '_seqId', to: 'number', label: 'Number', isVisible: true };
  const sourceConfig: RecordsSourceConfig = {
    type,
    id: 'dives',
    mappings: [number],
    mappingsFrom: { _seqId: number },
    mappingsTo: { number },
    mappingsVisibles: [number],
  };
  const display = TestBed.inject(ShellDataDisplayService).displayAsDataDisplayValue(
    { _id: 'd7', _display: 'Dive', number: 'INC-7' },
    { type: DataType.DataSeed, sourceConfig },
  ) as DataDisplayDataSeedValue;
  // A refused number keeps its entry and its term and loses only its data; `toEqual` would also
  // accept an entry that lacks `data` altogether.
  expect(display.visibleItems[0].item).toEqual({ term: 'Number', data: expected });
});
