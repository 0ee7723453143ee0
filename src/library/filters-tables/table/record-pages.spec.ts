/*
 * Checks that RecordPages hands over records without repeats or gaps while the list behind it
 * changes between pages. The source sorts and slices a list in memory and answers inside `load`,
 * so each page is settled before the next change. `read` draws list and changes from one seeded
 * generator, so a failing seed can be run again by its number.
 */
import { RecordPages, idOf } from './record-pages';
import { TableDataSource, TableLoadOptions } from './table-data-source';

interface Task {
  id: number;
  _rev: number;
  due: number;
}

/** The same numbers in each run. */
const createRandom = (seed: number) => (below: number) => {
  // The product stays below 2 ** 53 and is therefore exact. A seed of 0 would stay 0 for good;
  // those used here start at 1.
  seed = (seed * 48271) % 2147483647;
  return seed % below;
};

/** Answers at once. */
class Tasks extends TableDataSource<Task> {
  listed: Task[] = [];

  get inOrder(): Task[] {
    // The id settles equal due numbers, so a page boundary never depends on the order of `listed`.
    return this.listed.toSorted((a, b) => a.due - b.due || a.id - b.id);
  }

  load({ offset, limit }: TableLoadOptions): void {
    this.stream.next({ data: this.inOrder.slice(offset, offset + limit) });
  }
}

/** Shows the first page. */
function open(tasks: Tasks) {
  const shown: Task[] = [];
  const recipient = {
    receive: (page: readonly Task[]) => shown.push(...page),
    renew: vi.fn(),
    recount: vi.fn(),
  };
  const pages = new RecordPages<Task>(() => ({ pageSize: 4, exhaustAhead: false }), recipient);
  pages.attach(tasks);
  return { pages, shown };
}

/** Reads a list to its end, while others change something before each page. */
function read(seed: number, change: (tasks: Tasks, random: (below: number) => number) => void) {
  const random = createRandom(seed);
  const tasks = new Tasks();
  tasks.listed = Array.from({ length: random(40) + 1 }, (_, id) => ({ id, _rev: 1, due: random(100) }));
  const { pages, shown } = open(tasks);
  while (!pages.exhausted()) {
    if (!random(3)) change(tasks, random);
    pages.load();
  }
  const ids = shown.map(idOf);
  expect(new Set(ids).size).toBe(ids.length);
  return { tasks, left: tasks.listed.filter(({ id }) => !ids.includes(id)) };
}

function move({ listed }: Tasks, random: (below: number) => number): void {
  const at = random(listed.length);
  listed[at] = { ...listed[at], _rev: listed[at]._rev + 1, due: random(100) };
}

const seeds = Array.from({ length: 300 }, (_, index) => index + 1);

it('lists every record once, wherever others move or add some while it is read', () => {
  for (const seed of seeds) {
    const { left } = read(seed, (tasks, random) => {
      if (random(2)) move(tasks, random);
      else tasks.listed.push({ id: tasks.listed.length, _rev: 1, due: random(100) });
    });
    expect(left, `list ${seed}`).toEqual([]);
  }
});

it('leaves out none that stayed as it was, whatever others delete or move to the end', () => {
  for (const seed of seeds) {
    const { left } = read(seed, (tasks, random) => {
      // The slice is a copy, so deleting from `listed` doesn't disturb the loop. New due numbers
      // end at 99, so 100 sorts behind them.
      for (const task of tasks.inOrder.slice(0, random(5)))
        if (random(2)) tasks.listed.splice(tasks.listed.indexOf(task), 1);
        else Object.assign(task, { _rev: task._rev + 1, due: 100 });
    });
    expect(
      left.filter(({ _rev }) => _rev === 1),
      `list ${seed}`,
    ).toEqual([]);
  }
});

it('lists also what has come to its front while its user took as many records out of it', () => {
  const tasks = new Tasks();
  tasks.listed = Array.from({ length: 6 }, (_, id) => ({ id, _rev: 1, due: id }));
  const { pages, shown } = open(tasks);
  const [done] = tasks.listed.splice(1, 1, { id: 6, _rev: 1, due: -1 });
  // Without this the gap would go unnoticed: 6 known ids would match the end at place 6. Marked as
  // changed, record 1 no longer counts, 5 differs from 6, and the list is read again from offset
  // 0, which brings record 6.
  pages.noteChange({ ...done, _rev: 2 });
  pages.load();
  expect(pages.exhausted()).toBe(true);
  expect(shown.map(idOf)).toEqual([0, 1, 2, 3, 4, 5, 6]);
});
