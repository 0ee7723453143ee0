import { ExpressionParser } from '@library/expressions/expression-parser';
import { ScopeManager } from '../scope/scope-manager';
import { coerceToField } from './coerce-to-field';
import { HostedField } from './hosted-field';

/** Computes the first value of a field. */
export class FieldAutofillManager {
  constructor(
    private readonly host: HostedField,
    private readonly scopeManager: ScopeManager,
    private readonly expressionParser: ExpressionParser,
  ) {}

  getValue(): unknown {
    const { field, scope } = this.host;
    const context = this.scopeManager.createContext();
    const value = this.expressionParser.resolve(field.autofill, context, scope, 'Autofill');
    return field.sourceConfig ? value : coerceToField(value, field);
  }
}
