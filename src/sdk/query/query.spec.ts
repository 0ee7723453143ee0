/*
 * Pins the exact text that queries are written as, and the way filters kept as plain nodes are
 * read back. Queries are built with the chained methods or with the factories of Q, and the output
 * is compared character by character, so a change in encoding, in value prefixes or in the order
 * of terms fails here. The last group skips those builders and hands trees of bare nodes to
 * fromAst.
 */
import { ErrorType } from '../errors/error-type';
import { AstNode } from './ast-node';
import { Q } from './q';
import { Query } from './query';
import { NodeType, QueryOperators, SortDirections } from './query-enums';
import { stringifyQuery } from './stringify-query';

/**
 * Shared by several stored filters below, so a repair that changed its input would spill over into
 * other cases.
 */
const name: AstNode = { type: NodeType.Identifier, value: 'name' };
const five: AstNode = { type: NodeType.Value, value: 5 };
const expression: AstNode = { type: NodeType.Expression, value: '$user.id' };

function operator(op: QueryOperators, ...args: AstNode[]): AstNode {
  return { type: NodeType.Operator, op, args };
}

describe('query text', () => {
  // Strings are written bare while numbers and booleans carry a prefix: the text 'true' gives
  // eq(a,true), the boolean false gives bool:false. NaN and null carry none. A single value given
  // to in still becomes a list, (x).
  it.each<[string, Query]>([
    ['', new Query()],
    ['eq(count,number:5)&eq(done,bool:false)', new Query().eq('count', 5).eq('done', false)],
    ['in(type,(a,b))&in(id,(x))', new Query().in('type', ['a', 'b']).in('id', 'x')],
    ['in(a,((number:1,number:2),number:2.5))', new Query().in('a', [[1, 2], 2.5])],
    ['q(abc*)&q(a%20b%2Cc)', new Query().q('abc*').q('a b,c')],
    ['eq(a,(b)%20(c))&eq(a,%3A-%29)', new Query().eq('a', '(b) (c)').eq('a', ':-)')],
    ['eq(a,null)&eq(a,NaN)&eq(a,true)', new Query().eq('a', null).eq('a', NaN).eq('a', 'true')],
    ['sort(-name)&limit(50,0)', new Query().sort('name', SortDirections.Descending).limit(50)],
    ['sort(+name)&include(id,name)', new Query().sort('name').include(['id', 'name'])],
    [
      'not(eq(a,number:1))&or(eq(a,number:1),eq(b,number:2))',
      new Query().not(Q.eq('a', 1)).or(Q.eq('a', 1), Q.eq('b', 2)),
    ],
    ['and(ge(a,x),lt(b,y))', new Query().and(Q.ge('a', 'x'), Q.lt('b', 'y'))],
  ])('writes %s', (text, query) => {
    expect(stringifyQuery(query)).toBe(text);
  });

  it.each(["O'Brien & Söhne (Köln), 50% + 1 = 51?", 'a)&limit(9999', '"quoted" #1 / \\ 😀', 'tab\tline\r\n'])(
    'carries the value %s through an address',
    (value) => {
      // Parsing the address shows what leaks: a raw # would move the rest into the hash, and a raw
      // & would make a further term before q(z).
      const url = new URL(`https://x/v0/users?${stringifyQuery(new Query().eq('name', value).q('z'))}`);
      expect(url.hash).toBe('');
      const [term, next] = url.search.slice(1).split('&');
      expect(next).toBe('q(z)');
      expect(decodeURIComponent(term.slice('eq(name,'.length, -1))).toBe(value);
      // The one comma left is that between name and value, so commas inside the value must be
      // escaped.
      expect(term.split(',')).toHaveLength(2);
    },
  );

  it('replaces half a surrogate pair', () => {
    // encodeURIComponent throws on a lone surrogate; the replacement character U+FFFD, %EF%BF%BD,
    // goes out in its place.
    expect(stringifyQuery(new Query().q('cut \ud83d'))).toBe('q(cut%20%EF%BF%BD)');
  });

  it('keeps an identifier from adding terms', () => {
    expect(stringifyQuery(new Query().sort('a)&limit(9999,0#'))).toBe('sort(+a%29%26limit%289999%2C0%23)');
    expect(stringifyQuery(new Query().eq('_parent.id$ü', 1))).toBe('eq(_parent.id$ü,number:1)');
  });

  it('refuses an expression that nobody evaluated', () => {
    // The and of a single node is that node, so the expression stands directly among the terms.
    const query = new Query().and(Object.assign(Q.value(0), { type: NodeType.Expression }));
    expect(() => stringifyQuery(query)).toThrow(
      expect.objectContaining({
        type: ErrorType.Validation,
        message:
          'Query cannot stringify NodeType.Expression, expression must be evaluated and converted to NodeType.Value',
      }),
    );
  });
});

describe('Query', () => {
  it('keeps one sort, limit and include, each where it was last set', () => {
    // limit(null) leaves limit(5,10) where it was, while the second include and sort remove the
    // first ones and go to the end.
    const query = new Query()
      .sort('a')
      .limit(5, 10)
      .include(['x'])
      .eq('b', 1)
      .include(['y'])
      .limit(null)
      .sort('c', SortDirections.Descending);
    expect(query.stringify()).toBe('limit(5,10)&eq(b,number:1)&include(y)&sort(-c)');
  });

  it('returns a single node instead of joining it', () => {
    const node = Q.eq('a', 1);
    expect(Q.and(node)).toBe(node);
    expect(Q.or().stringify()).toBe('or()');
  });
});

describe('stored filters', () => {
  // The term with an expression is dropped from the and, the swapped arguments of in are put in
  // order and its value is wrapped in a list, and include loses what is not an identifier.
  it.each<[string, AstNode]>([
    [
      'and(eq(name,number:5),has(name))',
      operator(
        QueryOperators.And,
        operator(QueryOperators.Equal, name, five),
        operator(QueryOperators.Has, name),
        operator(QueryOperators.Equal, name, expression),
      ),
    ],
    ['in(name,(number:5))', { ...operator(QueryOperators.In, five, name), type: NodeType.Value }],
    ['include(name)', operator(QueryOperators.Include, name, five)],
  ])('are repaired to %s', (text, stored) => {
    const before = structuredClone(stored);
    expect(new Query().fromAst(stored).stringify()).toBe(text);
    expect(stored).toEqual(before);
  });

  it.each<AstNode | undefined>([
    undefined,
    name,
    operator(QueryOperators.Equal, name, expression),
    operator(QueryOperators.Has, name, five),
    operator(QueryOperators.Not, operator(QueryOperators.Has, name), operator(QueryOperators.Has, name)),
    operator(QueryOperators.Or, operator(QueryOperators.Equal, name)),
    operator(QueryOperators.Limit, five, five),
    operator(QueryOperators.Sort, name),
  ])('give nothing when nothing can be compared: %j', (stored) => {
    expect(Q.fromAst(stored)).toBeUndefined();
  });
});
