/*
 * Opens a form section around a single field, hands it a partial DataLoader, and checks what the
 * field's rules return and which warning they then show. The first group covers results: the cap
 * on options, the context and scope that reach the loader, and searches that overlap. The second
 * covers failures, where a search gives undefined and its cause stays visible until a later one
 * succeeds.
 */
import { DataSeed, ErrorType, Field, FieldType, KnError } from '@sdk';
import { MessageLevel } from '@library/foundation/message-level';
import { DataLoader } from '@library/data/loaders/data-loader';
import { Scenario } from '../testing/scenario';

const { Choice, Lookup, Text } = FieldType;

const seeds = (count: number): DataSeed[] =>
  Array.from({ length: count }, (_, index) => ({ _id: `${index}`, _display: `Site ${index}` }));

/**
 * The given members are spread last, so they override the defaults, as type: Choice replaces
 * Lookup.
 */
async function open(dataLoader: Partial<DataLoader>, members: Partial<Field> = {}) {
  const form = await Scenario.openSection(
    [{ type: Lookup, identifier: 'site', dataSourceConfig: 'users, name', ...members }],
    { dataLoader, record: { city: 'Rome' } },
  );
  const field = form.field('site');
  return { form, field, service: field.rules! };
}

const failure = (type: ErrorType, data?: unknown) => new KnError('<b>Failed</b>', type, data);

describe('The data source of a field', () => {
  it('offers at most fifty options', async () => {
    // The loader returns 120 and getOptions slices them to the query limit, so the cap holds
    // whatever a loader delivers.
    const { field } = await open({ getOptions: async () => seeds(120) }, { type: Choice });
    expect(field.options()).toHaveLength(50);
  });

  it('is asked with what the form holds, which it cannot change', async () => {
    const search = vi.fn<DataLoader['search']>(async () => []);
    const { form, service } = await open({ search });
    // City is in the record already and level is not: one addition must win over a held value, the
    // other must come on top.
    await service.search('ha', { extra: 1 }, { city: 'Oslo', level: 2 });
    const [query, context, scope] = search.mock.calls[0];
    expect([query, context, scope]).toEqual([
      'ha',
      expect.objectContaining({ root: form.record, extra: 1 }),
      expect.objectContaining({ city: 'Oslo', level: 2 }),
    ]);
    expect(form.record).toMatchObject({ city: 'Rome' });
    expect(form.record).not.toHaveProperty('level');
  });

  it('answers only the newest of several quick searches', async () => {
    const signals: AbortSignal[] = [];
    const answers: ((seeds: DataSeed[]) => void)[] = [];
    const { service } = await open({
      search: (_query, _context, _scope, signal) => {
        signals.push(signal!);
        return new Promise((resolve) => answers.push(resolve));
      },
    });
    const searches = ['a', 'ab', 'abc'].map((query) => service.search(query));
    // The newest is answered first: 'abc' gets seeds(1), 'ab' seeds(2) and 'a' seeds(3), so a late
    // answer can't replace the newer one. The copy keeps reverse from reordering answers itself.
    [...answers].reverse().forEach((answer, index) => answer(seeds(index + 1)));
    expect(await Promise.all(searches)).toEqual([undefined, undefined, seeds(1)]);
    expect(signals.map(({ aborted }) => aborted)).toEqual([true, true, false]);
    // Being overtaken is an abort, which find leaves without a warning.
    expect(service.warning?.message()).toBeNull();
  });

  it('finds nothing, and says so, for a field that has none', async () => {
    const warn = vi.spyOn(console, 'warn').mockReturnValue();
    const form = await Scenario.openSection([{ type: Text, identifier: 'name' }]);
    expect(await form.field('name').rules!.search('x')).toEqual([]);
    expect(warn).toHaveBeenCalledWith('Data Source not setup for field: name');
  });
});

describe('A data source that fails', () => {
  // Vitest would call a function returned from the hook as its cleanup, and a spy is one; void
  // prevents that.
  beforeEach(() => void vi.spyOn(console, 'error').mockReturnValue());

  it('is shown below the field until it works, with what helps', async () => {
    let next: unknown = failure(ErrorType.Connection);
    // Reads next at each call, so one field goes through error, warning and success in turn.
    const { service } = await open({
      search: () => (next ? Promise.reject(next) : Promise.resolve(seeds(1))),
    });
    const retry = vi.fn();
    service.warning?.retry.set(retry);

    expect(await service.search('a')).toBeUndefined();
    expect(service.warning?.message()).toMatchObject({ level: MessageLevel.Error, text: '<b>Failed</b>' });
    expect(service.warning?.marker()).toBe('external-error');
    service.warning?.message()?.retry?.();
    expect(retry).toHaveBeenCalledOnce();

    next = failure(ErrorType.Validation, { formError: true });
    await service.search('a');
    expect(service.warning?.message()).toMatchObject({ level: MessageLevel.Warning, text: '<b>Failed</b>' });
    expect(service.warning?.marker()).toBe('warning');

    next = null;
    await service.search('a');
    expect([service.warning?.message(), service.warning?.marker()]).toEqual([null, null]);
  });

  it('is not shown for options that nobody can choose', async () => {
    const getOptions = () => Promise.reject(failure(ErrorType.Server));
    // Both loads fail alike; getOptions creates the warning only if the control isn't disabled.
    const [editable, readOnly] = await Promise.all(
      [false, true].map((isReadOnly) => open({ getOptions }, { type: Choice, isReadOnly })),
    );
    expect(editable.service.warning?.message()).toMatchObject({ level: MessageLevel.Error });
    expect(readOnly.service.warning?.message()).toBeNull();
  });
});
