import { ExpressionParser } from '@library/expressions/expression-parser';
import { ScopeManager } from '../scope/scope-manager';
import { coerceToField } from './coerce-to-field';
import { countedRecord } from '../field-node/counted-record';
import type { FieldNode } from '../field-node/field-node';

/** Computes the first value of a field. */
export class FieldAutofillManager {
  constructor(
    private readonly node: FieldNode,
    private readonly scopeManager: ScopeManager,
    private readonly expressionParser: ExpressionParser,
  ) {}

  getValue(): unknown {
    const { original: field, scope } = this.node;
    const context = this.scopeManager.createContext();
    const value = this.expressionParser.resolve(field.autofill, context, countedRecord(scope), 'Autofill');
    return field.sourceConfig ? value : coerceToField(value, field);
  }
}
