/*
 * Checks the loader, the cache and the prefill controller against the units of the local platform.
 * Each test gets a newly configured injector and takes its loader from there. Failures and call
 * counts come from spies laid over the real objects, so the code between the spy and the assertion
 * still runs.
 */
import { TestBed } from '@angular/core/testing';
import { HierarchyClient, KnRequestError, ErrorType } from '@sdk';
import { HierarchyUnitLoader } from '@library/foundation/hierarchy/hierarchy-unit-loader';
import { HierarchyPrefillController } from './hierarchy-prefill-controller';
import { HierarchyUnitCache } from './hierarchy-unit-cache';
import { platformUnits, stored } from './testing/platform-units';

const idsOf = (units: { id: string }[]) => units.map(({ id }) => id);

let loader: HierarchyUnitLoader;

beforeEach(async () => {
  // The cache is declared with `autoProvided: false`, so it has to be listed here to be
  // injectable.
  TestBed.configureTestingModule({ providers: [await platformUnits(), HierarchyUnitCache] });
  loader = TestBed.inject(HierarchyUnitLoader);
});

describe('The units of the platform', () => {
  it('may be missing, but nothing else may go wrong unseen', async () => {
    expect([await loader.getUnit('gone'), await loader.getChildren('gone')]).toEqual([undefined, []]);
    const error = new KnRequestError('No', ErrorType.Forbidden, null, 403);
    const client = TestBed.inject(HierarchyClient);
    // The spies sit on the client, below the loader, so that the loader's own sorting of errors is
    // what gets tested: not found turns into an empty answer, while Forbidden must come through as
    // the same object.
    vi.spyOn(client, 'getUnit').mockRejectedValue(error);
    vi.spyOn(client, 'getUnitChildren').mockRejectedValue(error);
    await expect(loader.getUnit('quay')).rejects.toBe(error);
    await expect(loader.getChildren('quay')).rejects.toBe(error);
  });

  // Blank text matches every child, and case is ignored. Other text keeps its spaces: ' b' matches
  // 'Pier B' because a space stands before the B. With 'q' nothing is found, since the parent
  // 'North Quay' is not among its own children.
  it.each([
    ['  ', ['pier-a', 'pier-b']],
    ['PIER A', ['pier-a']],
    [' b', ['pier-b']],
    ['q', []],
  ])('are found below another by %j', async (text, ids) => {
    expect(idsOf(await loader.getChildren('quay', text))).toEqual(ids);
  });

  it('are asked for once in twenty minutes', async () => {
    const [one, several] = [vi.spyOn(loader, 'getUnit'), vi.spyOn(loader, 'getUnits')];
    const now = vi.spyOn(Date, 'now').mockReturnValue(1e12);
    const cache = TestBed.inject(HierarchyUnitCache);
    // The first call stores quay, which answers the second without a request. The third knows one
    // id of two, so it asks for the whole list: one call to each loader method.
    const read = async () => {
      await cache.getUnit('quay');
      await cache.getUnits(['quay']);
      expect(idsOf(await cache.getUnits(['quay', 'pier-a']))).toEqual(['quay', 'pier-a']);
      return [one.mock.calls.length, several.mock.calls.length];
    };
    expect(await read()).toEqual([1, 1]);
    expect(await read()).toEqual([1, 1]);
    // Exactly at the expiry the entries already count as old, because the cache keeps them only
    // while the time is below it.
    now.mockReturnValue(1e12 + 20 * 60_000);
    expect(await read()).toEqual([2, 2]);
  });
});

// The columns are value, ceiling, the ids named and their common ancestor. A unit counts as its
// own ancestor: berth-1 and pier-a meet in pier-a. The ceiling itself is never an answer, so two
// berths below the ceiling pier-a have none, and below quay both quay and workshop drop out.
it.each<[unknown, string | undefined, string[], string | undefined]>([
  [null, undefined, [], undefined],
  ['pier-a ', undefined, ['pier-a'], 'pier-a'],
  ['root', undefined, ['harbour-works'], undefined],
  [['berth-1', 'gone', stored('quay', 'pier-b')], undefined, ['berth-1', 'pier-b'], 'quay'],
  [['berth-1', 'pier-a'], undefined, ['berth-1', 'pier-a'], 'pier-a'],
  [['berth-1', 'workshop'], undefined, ['berth-1', 'workshop'], undefined],
  [['berth-1', 'quay', 'workshop'], 'quay', ['berth-1'], 'berth-1'],
  [['berth-1', 'berth-2', 'pier-a'], 'pier-a', ['berth-1', 'berth-2'], undefined],
  ['pier-a', 'root', ['pier-a'], 'pier-a'],
  ['pier-a', 'harbour-works', ['pier-a'], 'pier-a'],
  [stored('quay', 'pier-a').path, undefined, ['pier-a'], 'pier-a'],
  [[stored('quay', 'pier-a').path, stored('yard').path], undefined, ['pier-a', 'yard'], undefined],
])('%j below %s names %j, in all %s', async (value, ceiling, ids, ancestorId) => {
  const prefill = new HierarchyPrefillController(loader, ceiling);
  const { units, ancestor } = await prefill.getUnitsAndCommonAncestor(value);
  expect([idsOf(units), ancestor?.id]).toEqual([ids, ancestorId]);
});

it.each([
  ['berth-1', ['berth-1']],
  ['workshop', []],
])('%s below a ceiling that may not be read names %j', async (value, ids) => {
  // Bound before the spy replaces the method; otherwise the mock would call itself for other ids.
  const getUnit = loader.getUnit.bind(loader);
  vi.spyOn(loader, 'getUnit').mockImplementation((id) =>
    id === 'quay' ? Promise.reject(new KnRequestError('No', ErrorType.Forbidden, null, 403)) : getUnit(id),
  );
  const { units } = await new HierarchyPrefillController(loader, 'quay').getUnitsAndCommonAncestor(value);
  expect(idsOf(units)).toEqual(ids);
});
