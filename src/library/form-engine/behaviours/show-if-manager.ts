import { ExpressionFunctions } from '@library/foundation/expressions/expression-functions';
import { compileExpression } from '@library/expressions/compile-expression';
import { ExpressionParser } from '@library/expressions/expression-parser';
import { countedRecord } from '../field-node/counted-record';
import type { FieldNode } from '../field-node/field-node';
import { ScopeManager } from '../scope/scope-manager';
import { readsVisit, recordConditions } from './visit';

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
    return !!this.expressionParser.resolve(
      field.showIf,
      this.createContext(),
      countedRecord(scope),
      'Visibility',
    );
  }

  /** Whether a condition that does not hold would hold for another user, or at another time. */
  tellsOfVisit(): boolean {
    const condition = this.expressionParser.parse(this.node.original.showIf ?? '');
    if (!condition || !readsVisit(condition)) return false;
    return recordConditions(condition).every((each) => this.holds(each));
  }

  private holds(condition: Parameters<typeof compileExpression>[0]): boolean {
    try {
      const scope = countedRecord(this.node.scope);
      return !!compileExpression(condition)(scope, this.createContext(), ExpressionFunctions);
    } catch {
      return false;
    }
  }

  private createContext() {
    const { control, isLeftOut } = this.node;
    return this.scopeManager.createContext(isLeftOut ? null : control?.value);
  }
}
