/*
 * Drives a table in a real browser through a small host page, with a source that only notes what
 * it is asked for. A test opens the page, pushes results into the source's stream by hand, waits
 * until Angular is stable, and then reads the rows from the document or the state from the table.
 * Requests and answers are therefore apart in time, and a test can change a record, the list or
 * the source between the two. Preferences live in one variable that the opening fills anew, so
 * that each test starts from what it passes in.
 */
import { Component, signal, viewChild } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { throwError } from 'rxjs';
import { page, userEvent } from 'vitest/browser';
import { CellTemplateType, ErrorType, KnRequestError } from '@sdk';
import { DataDisplayService } from '@library/data/display/data-display-service';
import { KnDataDisplayService } from '@library/display/kn-data-display-service';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { ContextProvider } from '@library/foundation/expressions/context-provider';
import { Sort } from '@library/foundation/sort';
import { CellFor } from './cells/cell-for';
import { ColumnChoices } from './columns/column-choices';
import { Table } from './table';
import { TableActionMultiplicity, TableConfig, TableRowContext } from './table-config';
import { TableDataSource, TableLoadOptions } from './table-data-source';
import { TablePreferences, TablePreferencesProvider } from './table-preferences';

interface Crane {
  id: number;
  name: string;
  load: number;
}

/**
 * Both ends are included: cranes(2, 4) has the ids 2, 3 and 4. The load is 5 throughout, which the
 * tests of the texts "5 t" and "5.png" count on.
 */
const cranes = (from: number, to: number): Crane[] =>
  Array.from({ length: to - from + 1 }, (_, index) => ({
    id: from + index,
    name: `Crane ${from + index}`,
    load: 5,
  }));

/** Answers when the test says so. */
class Source extends TableDataSource<Crane> {
  /**
   * One entry for each request, in order, so its length tells how often the table has asked.
   */
  readonly asked: TableLoadOptions[] = [];

  /**
   * Nothing is sent here, so the table goes on loading until the test pushes a result into the
   * stream.
   */
  load(options: TableLoadOptions): void {
    this.asked.push(options);
  }
}

/**
 * The layout is passed as a class, which is how the table learns of it, and the sort is bound both
 * ways, so that tests can set it and read back what the table made of it.
 */
@Component({
  selector: 'kn-test-page',
  imports: [CellFor, Table],
  template: `
    <kn-table
      [class]="layout()"
      [config]="config()"
      [datasource]="source()"
      [defaultSort]="defaultSort"
      [(sort)]="sort"
    >
      <ng-template cellFor="load" let-crane>{{ crane.load }} t</ng-template>
    </kn-table>
  `,
})
class TestPage {
  readonly table = viewChild.required<Table<Crane>>(Table);
  readonly layout = signal('');
  readonly source = signal(new Source());
  readonly sort = signal<Sort | null | undefined>(undefined);
  readonly defaultSort = new Sort('load');
  readonly config = signal<TableConfig<Crane>>({
    id: 'cranes',
    pageSize: 2,
    selectable: true,
    columnToggles: true,
    columns: [
      { name: 'name', label: 'Name', sortable: true },
      { name: 'load', label: 'Load' },
    ],
  });
}

// One test narrows the window, and the width has a say in the layout, so it is put back before
// each test.
beforeEach(() => page.viewport(1280, 900));

/**
 * What the fake provider holds, by the id of the table. Tests read it to see what was really
 * saved.
 */
let stored: Record<string, TablePreferences | undefined>;

/**
 * Lays the given settings over the usual ones. The preferences must be in place before the
 * component is created, as the table reads them when it first works out its columns.
 */
async function open(config: Partial<TableConfig<Crane>> = {}, preferences?: TablePreferences) {
  stored = { cranes: preferences };
  const provider: TablePreferencesProvider = {
    loadTablePreferences: (id) => stored[id] ?? null,
    // A reset calls this without preferences: the key stays, but its value becomes undefined, and
    // loading then gives null.
    saveTablePreferences: (id, preferences) => (stored[id] = preferences),
  };
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      provideRouter([]),
      { provide: TablePreferencesProvider, useValue: provider },
      { provide: DataDisplayService, useExisting: KnDataDisplayService },
      { provide: ContextProvider, useValue: { get: () => ({}) } },
    ],
  });
  const fixture = TestBed.createComponent(TestPage);
  const host = fixture.componentInstance;
  // Done before the first wait, so that the first request already goes by the final settings, such
  // as the page size.
  host.config.update((usual) => ({ ...usual, ...config }));
  await fixture.whenStable();
  // The source is looked up at each call: after a test has set another one, answers go to that one
  // and no longer to the first.
  const answer = async (result: Parameters<Source['stream']['next']>[0]) => {
    host.source().stream.next(result);
    await fixture.whenStable();
  };
  // The table can be read only now, since a required view child throws before the first rendering.
  return { host, table: host.table(), answer, settle: () => fixture.whenStable() };
}

const rows = () => [...document.querySelectorAll('[data-row]')].map((row) => row.textContent!.trim());
/**
 * Only the text of the first brief element of a row, where the function above takes all of its
 * text, cells and labels included.
 */
const names = () =>
  [...document.querySelectorAll('[data-row]')].map((row) => row.querySelector('.kn-brief')!.textContent);
/**
 * The checkbox is named after its record, so a renamed record has to be looked for by its new
 * name.
 */
const tick = (name: string) => page.getByRole('checkbox', { name: `${SharedTermsTK.ActionSelect} ${name}` });

describe('pages', () => {
  /** What the platform lists, while others add to it and take from it. */
  async function openLive(listed: Crane[], pageSize = 3) {
    // The answers are cut from the very array that the test holds, at the moment of answering.
    // Tests must therefore change it in place for the table to see the change.
    const opened = await open({ pageSize });
    const { host, table, answer } = opened;
    const { asked } = host.source();
    let answered = 0;
    const answerAll = async () => {
      // Loops because an answer may lead to another request. The counter outlives the call, so a
      // later call goes on with the first request that has no answer yet.
      while (answered < asked.length) {
        const { offset, limit } = asked[answered++];
        // Past the end the slice is merely shorter: of 7 records, offset 6 and limit 3 give one.
        await answer({ data: listed.slice(offset, offset + limit) });
      }
    };
    await answerAll();
    const loadNext = () => {
      table.load();
      return answerAll();
    };
    return { ...opened, loadNext, answerAll };
  }

  it('follow each other to the end, then bring what others have put before them, and leave the selection', async () => {
    const listed = cranes(1, 7);
    const { host, table, loadNext } = await openLive(listed);
    // Spied on only after the first page, so what happened during opening does not count.
    const forget = vi.spyOn(host.source(), 'forgetCount');
    await tick('Crane 2').click();
    const added = { id: 99, name: 'Crane 99', load: 5 };
    // Moves every known record one place on, so a next page counted by the old places would bring
    // a record that is already shown.
    listed.unshift(added);
    await loadNext();
    await loadNext();
    // The newcomer is first in the list but is expected last, behind Crane 7: rows that are
    // already there do not move.
    expect(names()).toEqual([...cranes(1, 7), added].map(({ name }) => name));
    expect(table.status).toMatchObject({ exhausted: true, selected: [{ id: 2 }] });
    expect(forget).toHaveBeenCalledOnce();
  });

  // The numbers in brackets are places in the list, not ids: [0, 2] takes away Crane 1 and Crane
  // 3. The last number is how many records there are at first.
  it.each([
    ['some', [0, 2], 7],
    ['the last ones', [1, 2], 7],
    ['most', [0, 1, 2, 3, 4], 7],
    ['more than a page', [0, 1, 2, 3], 12],
  ])('leave out none that is still there when %s of those before have gone', async (_, gone, count) => {
    const listed = cranes(1, count);
    const { table, loadNext } = await openLive(listed);
    // Four are to go where a page has three, so a second page is loaded first to have more than
    // one page shown.
    if (count > 7) await loadNext();
    const shown = names();
    // Filtered before it is emptied, as arguments are worked out first, and refilled in place
    // because the answers are cut from this same array.
    listed.splice(0, listed.length, ...listed.filter((_, index) => !gone.includes(index)));
    while (!table.status.exhausted) await loadNext();
    const left = listed.map(({ name }) => name);
    // Rows whose records have gone stay. With places 0 to 4 gone, Cranes 1, 2 and 3 are still
    // shown, 6 and 7 are left, and the table must end with 1, 2, 3, 6, 7.
    expect(names()).toEqual([...shown, ...left.filter((name) => !shown.includes(name))]);
  });

  it('show what others have made of a record that comes once more, but nothing older than is known', async () => {
    const listed: (Crane & { _rev?: string })[] = cranes(1, 5);
    const { table, loadNext, answerAll } = await openLive(listed, 2);
    // Place 1 is already shown. Its new name can reach the table only if the next request goes
    // back as far as this record, and the other revision marks it as changed.
    listed[1] = { ...listed[1], name: 'Crane 22', _rev: '2' };
    await loadNext();
    expect(names()).toEqual(['Crane 1', 'Crane 22', 'Crane 3', 'Crane 4']);
    // Asked but not yet answered, so that the change on the next line falls between the two. The
    // answer still holds the old Crane 4, and "Crane 44" must survive it.
    table.load();
    table.updateItem(3, { id: 4, name: 'Crane 44', load: 5 });
    await answerAll();
    expect(names()).toEqual(['Crane 1', 'Crane 22', 'Crane 3', 'Crane 44', 'Crane 5']);
  });

  it('count anew once, however many records others have changed', async () => {
    const listed: (Crane & { _rev?: string })[] = cranes(1, 7);
    const { host, loadNext } = await openLive(listed);
    const forget = vi.spyOn(host.source(), 'forgetCount');
    // Three records make way for two: Crane 1 leaves, while 2 and 3 move up one place and carry a
    // new revision.
    listed.splice(0, 3, ...[2, 3].map((id) => ({ id, name: `Crane ${id}${id}`, load: 5, _rev: '2' })));
    await loadNext();
    // Crane 1 is still shown although it has left. The two renamed ones come in one answer, so
    // they make for a single recount together.
    expect(names().slice(0, 4)).toEqual(['Crane 1', 'Crane 22', 'Crane 33', 'Crane 4']);
    // And for the one that has left.
    expect(forget).toHaveBeenCalledTimes(2);
  });

  it('show a record as it was changed while the list was renewed', async () => {
    const listed = cranes(1, 4);
    const { host, table, answer, settle, loadNext } = await openLive(listed, 2);
    await loadNext();
    // The flag is set before the table gets the source, since taking the source over is what
    // starts the new requests.
    host.source.set(Object.assign(new Source(), { renews: true }));
    await settle();
    await answer({ data: cranes(1, 2) });
    // Falls between the two answers of the renewal. The second one begins with Crane 2, which the
    // first has already brought, and it must not appear twice.
    table.updateItem(0, { id: 1, name: 'Crane 11', load: 5 });
    await answer({ data: cranes(2, 4) });
    expect(names()).toEqual(['Crane 11', 'Crane 2', 'Crane 3', 'Crane 4']);
  });

  // Each case has the settings, the limit that is asked for, how many records come, and then the
  // rows shown and whether the list is at its end. Looking ahead with a page of 2 asks for 3: if 3
  // come, 2 are shown and more will follow; if only 2 come, that was all. A page size of -1 is
  // passed on as it is, without one more, and all 3 are shown.
  it.each([
    [{ exhaustAhead: true }, 3, 3, [2, false]],
    [{ exhaustAhead: true }, 3, 2, [2, true]],
    [{ exhaustAhead: true, pageSize: -1 }, -1, 3, [3, true]],
  ])('with %o ask for %i, and show of %i: %o', async (config, limit, given, expected) => {
    const { host, table, answer } = await open(config);
    await answer({ data: cranes(1, given) });
    expect(host.source().asked[0].limit).toBe(limit);
    expect([rows().length, table.status.exhausted]).toEqual(expected);
  });

  it('say what went wrong, and are asked for again, also after their stream has broken', async () => {
    // The errors of this test are meant to happen, so they are kept out of the output.
    vi.spyOn(console, 'error').mockReturnValue();
    const { host, answer } = await open();
    let isBroken = true;
    const source = new Source();
    // Decides at each connection, not once. The first retry succeeds only if the table connects
    // again, because a stream that has thrown is over.
    source.connect = () => (isBroken ? throwError(() => new Error('No ladder')) : source.stream);
    host.source.set(source);
    await expect.element(page.getByText('No ladder')).toBeVisible();
    isBroken = false;
    await page.getByRole('button', { name: CommonTK.TableFeedbackDataErrorActionRetry }).click();
    // This error comes inside an answer, so the stream lives on and the second retry can use it.
    await answer({ error: new Error('No crane') });
    await page.getByRole('button', { name: CommonTK.TableFeedbackDataErrorActionRetry }).click();
    await answer({ data: cranes(1, 1) });
    expect(names()).toEqual(['Crane 1']);
  });
});

it('asks again by itself when the network is back', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const { host, answer } = await open();
  await answer({ error: new KnRequestError('', ErrorType.Connection) });
  window.dispatchEvent(new Event('online'));
  // The first request and the one that the event set off. Nothing is awaited in between, so the
  // table has to ask while the event is being handled.
  expect(host.source().asked.length).toBe(2);
});

it('keeps its rows when they can not be renewed, unless the user may see them no more', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const { host, answer, settle } = await open();
  // A new source that is said to renew the list, which lets the old rows stand until its first
  // answer.
  const renew = async () => {
    host.source.set(Object.assign(new Source(), { renews: true }));
    await settle();
  };
  await answer({ data: cranes(1, 2) });
  await renew();
  await answer({ error: new KnRequestError('Please try again in a minute') });
  expect(names()).toEqual(['Crane 1', 'Crane 2']);
  await page.viewport(390, 844);
  // In a line or two, not one for each letter.
  expect(page.getByText('Please try again in a minute').element().clientHeight).toBeLessThan(60);
  // The rows were only kept for want of better ones: once the retry succeeds, Cranes 3 and 4 take
  // their place and are not added to them.
  await page.getByRole('button', { name: CommonTK.TableFeedbackDataErrorActionRetry }).click();
  await answer({ data: cranes(3, 4) });
  expect(names()).toEqual(['Crane 3', 'Crane 4']);
  await renew();
  // Unlike the failure before, this one tells that the user has no right to the records, so the
  // old rows must go as well.
  await answer({ error: new KnRequestError('Not yours', ErrorType.Forbidden, undefined, 403) });
  expect(names()).toEqual([]);
});

it('shows a column as its definition says for each record', async () => {
  const { answer } = await open({
    columns: [
      {
        name: 'id',
        label: 'State',
        display: {
          name: 'id',
          defaultTemplate: { type: CellTemplateType.Lozenge, colour: 'info' },
          variations: [
            { condition: 'id == 2', value: '{{name}} is idle' },
            { condition: 'id == 3', value: '{{load}}.png', template: { type: CellTemplateType.Image } },
          ],
        },
      },
    ],
  });
  await answer({ data: cranes(1, 3) });
  // Crane 1 meets no condition and shows its plain id in the lozenge, Crane 2 shows the filled in
  // text, and Crane 3 shows an image, which has no text.
  expect(rows()).toEqual(['1', 'Crane 2 is idle', '']);
  expect(document.querySelector('[data-row="0"] .kn-lozenge.info')).not.toBeNull();
  expect(document.querySelector('[data-row="2"] img')?.getAttribute('src')).toBe('5.png');
});

describe('the selection', () => {
  it('outlives another layout and a changed record, and ends with its list', async () => {
    const { host, table, answer, settle } = await open();
    await answer({ data: cranes(1, 2) });
    await tick('Crane 2').click();
    host.layout.set('cards');
    // Polled because the table learns of its classes through an observer, which reports only after
    // the class has changed.
    await expect.poll(() => page.getByRole('table').query()).toBeNull();
    host.layout.set('list');
    await expect.element(tick('Crane 2')).toBeChecked();
    table.updateItem(1, { id: 2, name: 'Crane 2b', load: 7 });
    await expect.element(tick('Crane 2b')).toBeChecked();
    // The selection must hold the new record, not the one that was ticked, or its actions would
    // work on old values.
    expect(table.status.selected).toEqual([{ id: 2, name: 'Crane 2b', load: 7 }]);
    // This source does not claim to renew, so its records are another list. The selection ends
    // although the same ids come again.
    host.source.set(new Source());
    await settle();
    await answer({ data: cranes(1, 2) });
    expect(table.status.selected).toEqual([]);
  });

  it('begins once there are records, and stops at its maximum', async () => {
    // A number for "selectable" is the most that may be selected, here 2 of 3 rows.
    const { table, answer } = await open({ pageSize: 3, selectable: 2 });
    // The first checkbox is the one for all rows. It fills the selection from the top until the
    // maximum is reached, so Cranes 1 and 2 are taken.
    const all = page.getByRole('checkbox').first();
    await expect.element(all).toBeDisabled();
    await answer({ data: cranes(1, 3) });
    await all.click();
    expect(table.status.selected.map(({ id }) => id)).toEqual([1, 2]);
    await expect.element(tick('Crane 3')).toBeDisabled();
  });

  it('has the actions that all of its rows offer', async () => {
    const done: string[] = [];
    // Takes one row or several, and writes the ids with commas between them: "Merge 2,3".
    const tell = (label: string) => (rows: TableRowContext<Crane> | TableRowContext<Crane>[]) =>
      done.push(`${label} ${[rows].flat().map(({ $implicit }) => $implicit.id)}`);
    const { Single, Multiple } = TableActionMultiplicity;
    const actions = [
      { label: 'Open', multiplicity: Single, action: tell('Open') },
      { label: 'Merge', multiplicity: Multiple, action: tell('Merge') },
      {
        label: 'Delete',
        action: tell('Delete'),
        // Crane 1 does not offer this action, so a selection that contains it loses "Delete" even
        // if the other rows offer it.
        predicate: ({ $implicit }: TableRowContext<Crane>) => $implicit.id > 1,
      },
    ];
    const { answer } = await open({ pageSize: 3, actions });
    await answer({ data: cranes(1, 3) });
    const bar = () =>
      [...document.querySelectorAll('kn-table-toolbar > .kn-button')].map((button) =>
        button.textContent.trim(),
      );
    await tick('Crane 2').click();
    // One row: "Merge" needs several, while "Delete" names no number and suits both cases.
    expect(bar()).toEqual(['Open', 'Delete']);
    await tick('Crane 3').click();
    expect(bar()).toEqual(['Merge', 'Delete']);
    await page.getByRole('button', { name: 'Merge' }).click();
    await tick('Crane 1').click();
    expect(bar()).toEqual(['Merge']);
    expect(done).toEqual(['Merge 2,3']);
  });
});

describe('the order', () => {
  it('changes by the heading: upwards, downwards, as usual; only what differs from that is stored', async () => {
    const columns = ['name', 'load'].map((name) => ({ name, label: name, sortable: true }));
    const { host, answer } = await open({ columns });
    host.sort.set(host.defaultSort);
    await answer({ data: cranes(1, 2) });
    // Gives the order as text, where a minus means downwards, and whether the user has one stored.
    const press = async (name: string) => {
      await page.getByRole('columnheader', { name }).getByRole('button').click();
      return [host.sort()?.toString(), !!stored['cranes']?.sort];
    };
    expect(await press('name')).toEqual(['name', true]);
    expect(await press('name')).toEqual(['-name', true]);
    // The third press goes back to the usual order, which is "-load", and takes the stored one
    // away. From there the heading of "load" has only one other order to offer, so it alternates.
    expect(await press('name')).toEqual(['-load', false]);
    expect(await press('load')).toEqual(['load', true]);
    expect(await press('load')).toEqual(['-load', false]);
  });

  it('outlives another layout, and goes with its column', async () => {
    const { host, table, answer } = await open();
    await answer({ data: cranes(1, 2) });
    table.sortMaster.sortBy('name');
    host.layout.set('list');
    await expect.poll(() => page.getByRole('table').query()).toBeNull();
    expect(host.sort()?.name).toBe('name');
    host.layout.set('');
    await expect.element(page.getByRole('table')).toBeVisible();
    // Names only one column, so "load" stays as it was. The order falls back because the column it
    // went by is hidden.
    table.updateVisibleColumns([{ name: 'name', visible: false }]);
    expect(host.sort()?.name).toBe('load');
    // By what it is usually sorted may be hidden as well.
    host.sort.set(new Sort('date'));
    table.updateVisibleColumns([{ name: 'name', visible: true }]);
    // Showing a column leaves the order alone, even one whose name is no column of this table.
    expect(host.sort()?.name).toBe('date');
  });
});

it('remembers the columns of a user until they are reset, each change beside the others', async () => {
  const { host, table, answer } = await open({}, { columns: [{ name: 'load', visible: false }] });
  await answer({ data: cranes(1, 2) });
  await expect.element(page.getByRole('columnheader', { name: 'Load' })).not.toBeInTheDocument();
  table.sortMaster.sortBy('name');
  // Saving the order must not wipe out the hidden column that was stored before.
  expect(stored['cranes']).toEqual({
    sort: { name: 'name', direction: 'asc' },
    columns: [{ name: 'load', visible: false }],
  });
  table.resetPreferences();
  await expect.element(page.getByRole('columnheader', { name: 'Load' })).toBeVisible();
  expect([host.sort()?.name, stored['cranes']]).toEqual(['load', undefined]);
});

it('lets no user hide the last column', async () => {
  const { table } = await open({}, { columns: [{ name: 'load', visible: false }] });
  // The choices are drawn on their own here, but work on the same table, so a click in them
  // changes its columns.
  TestBed.createComponent(ColumnChoices).componentRef.setInput('table', table);
  await expect.element(page.getByRole('checkbox', { name: 'Name' })).toBeDisabled();
  await page.getByRole('checkbox', { name: 'Load' }).click();
  await expect.element(page.getByRole('checkbox', { name: 'Name' })).toBeEnabled();
});

it('shows all of many columns, and where they go on', async () => {
  const columns = Array.from({ length: 20 }, (_, index) => ({ name: `${index}`, label: 'Site' }));
  const { answer } = await open({ columns, columnToggles: false });
  await answer({ data: cranes(1, 2) });
  const row = document.querySelector('[data-row]')!;
  // Rounded down, so that parts of a pixel do not decide the comparison.
  const rightOf = (element: Element) => Math.floor(element.getBoundingClientRect().right);
  // The row has to be as wide as its cells together, or the last ones would stick out of it.
  expect(rightOf(row.lastElementChild!)).toBeLessThanOrEqual(rightOf(row));
  const shadow = () => document.querySelector('.shadow');
  await expect.poll(shadow).not.toBeNull();
  // With the last cell in view nothing is left to scroll to, so the shadow must go.
  row.lastElementChild!.scrollIntoView();
  await expect.poll(shadow).toBeNull();
});

it('leaves all of a list but its edges to rows that offer nothing but their texts', async () => {
  const { host, answer } = await open({ selectable: false, cardExpands: true });
  host.layout.set('list');
  await answer({ data: cranes(1, 1) });
  const row = document.querySelector('[data-row]')!;
  const texts = row.querySelector('kn-data-display-list')!;
  const edges = [row, texts].map((element) => element.getBoundingClientRect());
  // Only 16 pixels at either side: nothing is set aside for a checkbox or a button that the row
  // does not have.
  expect([edges[1].left - edges[0].left, edges[0].right - edges[1].right]).toEqual([16, 16]);
});

it.each(['', 'list', 'cards'])(
  'holds no other link in the link of a row of the layout "%s"',
  async (layout) => {
    const links = [
      { label: 'Plan', href: 'tel:1', displayAsLink: true },
      { label: 'Form', routerLink: ['/'] },
    ];
    const { host, answer } = await open({
      row: { action: () => undefined },
      columns: [{ name: 'links', label: 'Links', value: () => links }],
    });
    host.layout.set(layout);
    await answer({ data: cranes(1, 1) });
    // The row itself is the button and takes its name from the labels of both links. HTML allows
    // no link within another, so they must be drawn as mere text.
    const row = page.getByRole('button', { name: 'Plan Form' });
    await expect.element(row).toBeVisible();
    expect(row.element().querySelector('a')).toBeNull();
  },
);

it.each(['', 'list', 'cards'])(
  'calls the link of a row by its next column where the first one is empty, in the layout "%s"',
  async (layout) => {
    const { host, answer } = await open({
      row: { action: () => undefined },
      columns: [
        { name: 'note', label: 'Note', value: () => '' },
        { name: 'code', label: 'Code', value: () => 'HB-01' },
      ],
    });
    host.layout.set(layout);
    await answer({ data: cranes(1, 1) });
    // Matched exactly, as a longer name that merely contains the code would pass otherwise.
    await expect.element(page.getByRole('button', { name: 'HB-01', exact: true })).toBeInTheDocument();
  },
);

it('opens a row wherever it is pressed, but for what has a use of its own', async () => {
  const opened: number[] = [];
  const { answer } = await open({ row: { action: ({ id }) => opened.push(id) } });
  await answer({ data: cranes(1, 2) });
  await page.getByText('5 t').last().click();
  await tick('Crane 1').click();
  await page.getByRole('button', { name: 'Crane 1' }).click();
  await userEvent.keyboard('{Enter}');
  // The cell in the second row opens 2, and the checkbox opens nothing. The button opens 1 just
  // once, although it lies within a row that can be pressed too, and Enter opens it again as the
  // button has kept the focus.
  expect(opened).toEqual([2, 1, 1]);
});
