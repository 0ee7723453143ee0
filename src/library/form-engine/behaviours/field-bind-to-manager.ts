import { ExpressionParser } from '@library/expressions/expression-parser';
import { LinkedControl } from '@library/controls/linked-control';
import { RuntimeField } from '@library/data/runtime-definition';
import { ScopeManager } from '../scope/scope-manager';
import { coerceToField } from './coerce-to-field';

/** Computes the value that a field is kept equal to. */
export class FieldBindToManager {
  constructor(
    private readonly control: LinkedControl,
    private readonly field: RuntimeField,
    private readonly scopeManager: ScopeManager,
    private readonly expressionParser: ExpressionParser,
  ) {}

  getValue(): unknown {
    const context = this.scopeManager.createContext(this.control.value);
    const value = this.expressionParser.resolve(
      this.field.bindTo,
      context,
      this.scopeManager.createScope(),
      'BindTo',
    );
    return coerceToField(value, this.field);
  }
}
