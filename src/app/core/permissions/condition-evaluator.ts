import { Service, inject } from '@angular/core';
import { ExpressionParser } from '@library/expressions/expression-parser';
import { astToExpression } from '@library/foundation/expressions/ast-to-expression';
import { AstNode } from '@sdk';

type Dictionary = Record<string, unknown>;

interface PreparedCondition {
  expression?: string;
  /** The value lists that the expression names. */
  lists: Dictionary;
}

/** Tests records against the conditions of permissions. */
@Service()
export class ConditionEvaluator {
  private readonly parser = inject(ExpressionParser);
  private readonly prepared = new WeakMap<AstNode, PreparedCondition>();

  /** A condition that cannot be evaluated holds: the platform asks it again. */
  isMet(condition?: AstNode, target?: object, context?: Dictionary): boolean {
    if (!condition) return true;
    const { expression, lists } = this.prepare(condition);
    if (!expression) return true;
    if (!target || !context) return false;
    const value = this.parser.resolve(expression, { ...context, ...lists }, target);
    return value === true || value === null || value === undefined;
  }

  private prepare(condition: AstNode): PreparedCondition {
    const known = this.prepared.get(condition);
    if (known) return known;
    const lists = {};
    const prepared = { expression: astToExpression(condition, lists), lists };
    this.prepared.set(condition, prepared);
    return prepared;
  }
}
