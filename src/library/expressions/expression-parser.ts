import { Injectable } from '@angular/core';
import { ExpressionFunctions } from '@library/foundation/expressions/expression-functions';
import { CompiledExpression, compileExpression, FunctionTable } from './compile-expression';
import { emptyContext } from './expression-context';
import { MissingValueError } from './expression-values';
import { ExpressionNode, parseExpression } from './parse-expression';

/** Far more texts than a project has; but a condition with a list makes a new one at each check. */
const cacheLimit = 5000;

/** Evaluates the expressions that definitions, tables and permissions carry. */
@Injectable({ providedIn: 'root' })
export class ExpressionParser {
  private readonly cache = new Map<string, CompiledExpression>();

  /** The syntax tree of a text, or null when it is not valid. */
  parse(text: string): ExpressionNode | null {
    try {
      return parseExpression(text);
    } catch {
      return null;
    }
  }

  validate(text: string): boolean {
    try {
      return !!compileExpression(parseExpression(text));
    } catch {
      return false;
    }
  }

  /** What evaluates a text, or null when the text is empty or not valid. */
  getFunc(text: string | null | undefined): CompiledExpression | null {
    try {
      return this.compile(text);
    } catch {
      return null;
    }
  }

  /** The value of an expression. Failures give null and, unless something was just missing, a warning. */
  resolve(
    text: string | null | undefined,
    context = emptyContext,
    scope: unknown = {},
    source = '',
    functions: FunctionTable = ExpressionFunctions,
  ): unknown {
    let step = 'parse';
    try {
      const evaluate = this.compile(text);
      step = 'execute';
      return evaluate(scope, context, functions);
    } catch (error) {
      if (!(error instanceof MissingValueError)) {
        const place = source && `\nSource: ${source}`;
        console.warn(`Expression: '${text}' failed  to ${step}${place}`, error);
      }
      return null;
    }
  }

  private compile(text: string | null | undefined): CompiledExpression {
    if (!text) throw new SyntaxError('The expression is empty.');
    const known = this.cache.get(text);
    if (known) return known;
    const compiled = compileExpression(parseExpression(text));
    this.cache.set(text, compiled);
    if (this.cache.size > cacheLimit) this.cache.delete(this.cache.keys().next().value!);
    return compiled;
  }
}
