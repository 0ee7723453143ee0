/*
 * Collects the terms of a request call by call and writes them as text joined by &. The comparison
 * and logic methods make a node with a factory of Q and push it to args, so repeated calls add up
 * in call order. Limit, sort and include go through replace instead, which leaves one term of the
 * kind. The builder methods change this very query and return it, so whoever holds a reference
 * sees later additions too.
 */
import { isNotNull } from '../guards';
import { AstNode } from './ast-node';
import { Q } from './q';
import { NodeType, QueryOperators, SortDirections } from './query-enums';
import { stringifyNode } from './stringify-node';

/** The terms of one request, all of which must hold. */
export class Query extends Q {
  /**
   * Initialised after super() has run, so a new query starts with an empty array of its own.
   */
  override args: Q[] = [];

  constructor() {
    super(NodeType.Combinator, QueryOperators.And);
  }

  eq(identifier: string, value: unknown): this {
    return this.add(Q.eq(identifier, value));
  }

  ne(identifier: string, value: unknown): this {
    return this.add(Q.ne(identifier, value));
  }

  lt(identifier: string, value: unknown): this {
    return this.add(Q.lt(identifier, value));
  }

  le(identifier: string, value: unknown): this {
    return this.add(Q.le(identifier, value));
  }

  gt(identifier: string, value: unknown): this {
    return this.add(Q.gt(identifier, value));
  }

  ge(identifier: string, value: unknown): this {
    return this.add(Q.ge(identifier, value));
  }

  in(identifier: string, value: unknown): this {
    return this.add(Q.in(identifier, value));
  }

  contains(identifier: string, value: unknown): this {
    return this.add(Q.contains(identifier, value));
  }

  descs(identifier: string, value: unknown): this {
    return this.add(Q.descs(identifier, value));
  }

  not(node: Q): this {
    return this.add(Q.not(node));
  }

  and(...nodes: Q[]): this {
    return this.add(Q.and(...nodes));
  }

  or(...nodes: Q[]): this {
    return this.add(Q.or(...nodes));
  }

  /** Searches in all texts of a record. */
  q(text: string): this {
    return this.add(new Q(NodeType.Operator, QueryOperators.Search, Q.value(text)));
  }

  limit(limit: number | null | undefined, offset = 0): this {
    if (!isNotNull(limit)) return this;
    return this.replace(QueryOperators.Limit, Q.value(limit), Q.value(offset));
  }

  sort(identifier: string, direction: SortDirections = SortDirections.Ascending): this {
    const sign = direction === SortDirections.Descending ? '-' : '+';
    // The sign is part of the identifier: 'name' descending becomes sort(-name).
    return this.replace(QueryOperators.Sort, Q.identifier(sign + identifier));
  }

  /** The fields to return. */
  include(identifiers: readonly string[]): this {
    return this.replace(QueryOperators.Include, ...identifiers.map(Q.identifier));
  }

  /**
   * Adds the repaired node as one more term beside the existing ones; a filter with nothing left
   * in it changes nothing.
   */
  fromAst(node: AstNode | null | undefined): this {
    const term = Q.fromAst(node);
    return term ? this.add(term) : this;
  }

  /**
   * An empty query gives an empty string. Only the outermost terms are joined with &; a nested and
   * is written as and(...).
   */
  override stringify(): string {
    return this.args.map(stringifyNode).join('&');
  }

  private add(term: Q): this {
    this.args.push(term);
    return this;
  }

  /** There is one term of the operator, and it stands last. */
  private replace(op: QueryOperators, ...args: Q[]): this {
    this.args = this.args.filter((term) => term.op !== op);
    return this.add(new Q(NodeType.Operator, op, ...args));
  }
}
