import { ExpressionParser } from '@library/expressions/expression-parser';
import { ScopeManager } from '../scope/scope-manager';
import type { FieldNode } from '../field-node/field-node';

/** Decides whether a field shows. */
export class ShowIfManager {
  constructor(
    private readonly node: FieldNode,
    private readonly scopeManager: ScopeManager,
    private readonly expressionParser: ExpressionParser,
  ) {}

  exec(): boolean {
    const { original: field, control, scope } = this.node;
    if (!control) {
      const consequence = "result defaulted to 'true'";
      console.warn(
        `ShowIfManager.exec - component.control null for field ${field.identifier}, ${consequence}`,
      );
      return true;
    }
    const context = this.scopeManager.createContext(control.value);
    return !!this.expressionParser.resolve(field.showIf, context, scope, 'Visibility');
  }
}
