import { inject, Injectable } from '@angular/core';
import { ExpressionFunctions } from '@library/foundation/expressions/expression-functions';
import { isTemplateExpression } from '@library/foundation/expressions/expression-tests';
import { FunctionTable } from './compile-expression';
import { emptyContext } from './expression-context';
import { ExpressionParser } from './expression-parser';
import { TemplateStringParser } from './template-string-parser';

/** Reads a value out of a record by an expression, or as a text with placeholders. */
@Injectable({ providedIn: 'root' })
export class DataLookupService {
  private readonly expressionParser = inject(ExpressionParser);
  private readonly templateParser = inject(TemplateStringParser);

  lookupData(
    data: unknown,
    expression: string,
    label?: string,
    functions: FunctionTable = ExpressionFunctions,
  ): unknown {
    const isTemplate = isTemplateExpression(expression);
    const kind = isTemplate ? 'template' : 'expression';
    const source = `DataLookupService.lookupData (${kind})${label ? `:${label}` : ''}`;
    if (isTemplate) return this.templateParser.parse(expression, emptyContext, data, source, functions);

    const evaluate = this.expressionParser.getFunc(expression);
    if (!evaluate) return this.expressionParser.resolve(expression, emptyContext, data, source, functions);
    try {
      return evaluate(data, emptyContext, functions);
    } catch {
      // Records differ in what they hold: a member that one of them lacks is no news.
      return null;
    }
  }
}
