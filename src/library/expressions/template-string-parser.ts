/*
 * Finds each placeholder in a text, has `ExpressionParser` resolve what is inside, and puts the
 * written value in its place.
 */
import { inject, Injectable } from '@angular/core';
import { ExpressionFunctions } from '@library/foundation/expressions/expression-functions';
import { FunctionTable } from './compile-expression';
import { emptyContext } from './expression-context';
import { ExpressionParser } from './expression-parser';

const plainTypes = ['string', 'number', 'boolean'];

/** Fills the placeholders of a text: `Hello {{ name }}`. */
@Injectable({ providedIn: 'root' })
export class TemplateStringParser {
  private readonly expressionParser = inject(ExpressionParser);

  parse(
    text: string,
    context = emptyContext,
    scope: unknown = {},
    source = '',
    functions: FunctionTable = ExpressionFunctions,
    /** People read numbers in the signs of their language, programs don't. */
    write: (value: unknown) => string = String,
  ): string {
    // The dot stops at a line break, so a placeholder that spans lines stays as it is. A function
    // as replacement keeps `$&` in a value literal.
    return text.replace(/{{.*?}}/g, (placeholder) => {
      const expression = placeholder.replace(/{{|}}/g, '').trim();
      const value = this.expressionParser.resolve(expression, context, scope, source, functions);
      // Null, undefined, lists and records leave nothing behind, while 0 and false are written.
      return plainTypes.includes(typeof value) ? write(value) : '';
    });
  }
}
