/*
 * Runs expressions through `ExpressionParser` against one fixed context and scope. The tables
 * cover what is read, what is refused as text, and what is valid text but must reach nothing. The
 * later tests cover warnings, the arguments that functions get, and the limit of the cache. Parser
 * and scope are shared by the tests, so no expression may change the scope, and texts read earlier
 * stay cached.
 */
import { toLiteral } from '@library/foundation/expressions/to-literal';
import { ExpressionParser } from './expression-parser';

const context = {
  self: ['a', 'b'],
  root: { amount: 5 },
  now: '2024-03-31T02:30:00',
  user: { roles: ['Admin'], name: "O'Brien" },
};

const scope = {
  a: 1,
  b: 0,
  price: 2,
  qty: 3,
  name: 'Ann',
  empty: '',
  list: ['x', 'y'],
  record: { c: { d: 7 }, 'two words': 2 },
  nothing: null,
  toString: 'own',
  // A function in the scope, there to show that neither `act` nor `act()` gets at it.
  act: () => 'done',
  due: '2024-01-31T10:00:00',
};

describe('ExpressionParser', () => {
  const parser = new ExpressionParser();
  const resolve = (text: string) => parser.resolve(text, context, scope);
  let warn: ReturnType<typeof vi.spyOn>;
  // `void` keeps the hook from returning the spy: Vitest runs a function returned by `beforeEach`
  // as its cleanup, and a spy is a function.
  beforeEach(() => void (warn = vi.spyOn(console, 'warn').mockReturnValue()));
  afterEach(() => warn.mockRestore());

  // Many rows pin down precedence. In `~a | 6 & 3 ^ 1 << 2 >>> 1` the shifts give 4, then 2; `6 &
  // 3` is 2, `2 ^ 2` is 0, and `-2 | 0` leaves -2.
  it.each<[string, unknown]>([
    ['price * qty', 6],
    ['price + qty * 2 - 1', 7],
    ['(price + qty) * 2 % 4', 2],
    ['10 / 4 - 1 - 1', 0.5],
    ["name + ' ' + price", 'Ann 2'],
    ["name + ' ' + missing + nothing", 'Ann '],
    ['nothing + 1', 1],
    ["list + '!'", 'x,y!'],
    ['price\u00a0==\u202f2\u00a0? \'hard\u00a0blank\' : ""', 'hard\u00a0blank'],
    ["record + ''", '[object Object]'],
    ['.5 + 1.5e1', 15.5],
    ['- -a', 1],
    ['-record.c.d + +"0x10"', 9],
    ['~a | 6 & 3 ^ 1 << 2 >>> 1', -2],
    ['a ? b : name', 0],
    ["b ? a : b == '0' ? 'zero' : 'other'", 'zero'],
    ["empty || 'x'", 'x'],
    ['b && missing.member', 0],
    ['!list || !record', false],
    ['nothing == missing && nothing !== missing', true],
    ["price == '2' && price !== '2'", true],
    ['nothing == 0 || nothing == false', false],
    ["list == 'x,y' && list == list && list != [1]", true],
    ["'b' > 'a' && 10 > '9' && !('x' < 1)", true],
    ['[a, [b], ]', [1, [0]]],
    ['record.c.d + record["two words"]', 9],
    ['record?.c?.["d"]', 7],
    ['list[1] + list.length + name[0]', 'y2A'],
    ['missing', undefined],
    ['record.missing', undefined],
    ['$self.length >= 1', true],
    ['$root.amount', 5],
    ["$context.user.roles.indexOf('Admin')", 0],
    ["'AB-12'.substr(-2) + 'ab'.repeat(2)", '12abab'],
    ["' Ann '.trim().toUpperCase().replace('N', '-')", 'A-N'],
    ["list.concat('z').join('-')", 'x-y-z'],
    ["concat(list) + concat(list, '')", 'x,yxy'],
    ['(price / 3).toFixed(2)', '0.67'],
    ['toString', 'own'],
    ['toDate($now)', '2024-03-31'],
    ["add(due, 1, 'months')", '2024-02-29T10:00:00'],
    ["toNumbers('12 kg')[0]", 12],
    [String.raw`'\x41\u00e8\n\'\\q'`, "Aè\n'\\q"],
    [toLiteral("O'Brien\\\r\n\u2028"), "O'Brien\\\r\n\u2028"],
    ['this', null],
    ['a b', null],
    ['(a, b) + 1', 1],
    ['  ', null],
  ])('reads %s as %j', (text, value) => {
    expect(resolve(text)).toEqual(value);
    expect(parser.validate(text)).toBe(true);
    // A missing member gives undefined without an error, so even the rows that expect undefined
    // must stay silent.
    expect(warn).not.toHaveBeenCalled();
  });

  it.each([
    '1 +',
    '(a',
    'a.1',
    "'open",
    "'two\nlines'",
    '1a',
    '1.2.3',
    'f(a,)',
    '[a,,b]',
    '$',
    '$1',
    'a = 1',
    'a => a',
    'a ** 2',
    'a ?? b',
    '`a`',
    '/a/',
  ])('refuses %s', (text) => {
    // All three entry points must agree that the text is not valid: false from `validate`, null
    // from the other two.
    expect([parser.validate(text), parser.getFunc(text), resolve(text)]).toEqual([false, null, null]);
    // The two blanks after "failed" are part of the message, and the comparison is exact.
    expect(warn.mock.calls[0][0]).toBe(`Expression: '${text}' failed  to parse`);
  });

  it.each([
    "''.constructor.constructor('return 1')()",
    "''['constructor']",
    'list.constructor',
    'record.__proto__',
    "record['__pro' + 'to__']",
    'constructor',
    '__proto__',
    'hasOwnProperty',
    '$constructor',
    '$context.constructor',
    "constructor('return 1')()",
    "toString.call('x')",
    'list.push(1)',
    'list.map(toDate)',
    "name.match('(a+)+$')",
    'toDate.constructor',
    'act',
    'act()',
    'valueOf()',
    'window',
    'globalThis.alert(1)',
    'list.indexOf.call',
    'name.at()()',
  ])('reaches nothing by %s', (text) => {
    // Some rows read undefined because the member is hidden, others throw and resolve to null; `??
    // null` lets one check serve both.
    const value = resolve(text);
    expect(value ?? null).toBeNull();
    // Had `list.push(1)` run, the shared list would hold a third item.
    expect(scope.list).toEqual(['x', 'y']);
  });

  it('refuses a text that is nested too deeply to read', () => {
    // `resolve` catches whatever reading throws, an exhausted stack included, so the caller gets
    // null instead of an error.
    expect(resolve('('.repeat(100_000))).toBeNull();
  });

  it('warns of failures with their place, but not of members of missing values', () => {
    expect(parser.resolve('missing.member', context, scope, 'Visibility')).toBeNull();
    // `missing` is undefined, which raises `MissingValueError`, the one kind of error that
    // `resolve` does not report.
    expect(warn).not.toHaveBeenCalled();
    expect(parser.resolve('unknown(1)', context, scope, 'Visibility')).toBeNull();
    expect(parser.resolve('', context)).toBeNull();
    // The step in the message tells a text that could not be read from one that failed while
    // running; without a source there is no second line.
    expect(warn.mock.calls).toEqual([
      ["Expression: 'unknown(1)' failed  to execute\nSource: Visibility", expect.any(Error)],
      ["Expression: '' failed  to parse", expect.any(Error)],
    ]);
  });

  it('hands the context to each function after the written arguments', () => {
    const format = vi.fn(() => 'shown');
    expect(parser.resolve('format(a, 2)', context, scope, '', { format })).toBe('shown');
    expect(format).toHaveBeenCalledExactlyOnceWith(1, 2, context);
  });

  it('keeps what it has read, and not without end', () => {
    const first = parser.getFunc('a + 1');
    expect(parser.getFunc('a + 1')).toBe(first);
    // The cache holds 5000 texts and drops the oldest first. Reading `a + 1` again does not renew
    // its place, so 5000 new texts are just enough to push it out.
    for (let count = 0; count < 5000; count++) parser.getFunc(`$x${count}.indexOf(a) >= 0`);
    expect(parser.getFunc('a + 1')).not.toBe(first);
  });
});
