import { ExpressionFunctions } from '@library/foundation/expressions/expression-functions';
import { CompiledExpression, compileExpression } from '@library/expressions/compile-expression';
import { ExpressionParser } from '@library/expressions/expression-parser';
import { ExpressionNode } from '@library/expressions/parse-expression';
import { countedRecord } from '../field-node/counted-record';
import type { FieldNode } from '../field-node/field-node';
import { ScopeManager } from '../scope/scope-manager';
import { readsVisit, recordConditions } from './visit';

/** Decides whether a field shows. */
export class ShowIfManager {
  private recordConditions?: CompiledExpression[];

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
    this.recordConditions ??= compileRecordConditions(
      this.expressionParser.parse(this.node.original.showIf!),
    );
    return this.recordConditions.every((condition) => this.holds(condition));
  }

  private holds(condition: CompiledExpression): boolean {
    try {
      return !!condition(countedRecord(this.node.scope), this.createContext(), ExpressionFunctions);
    } catch {
      return false;
    }
  }

  private createContext() {
    const { control, isLeftOut } = this.node;
    return this.scopeManager.createContext(isLeftOut ? null : control?.value);
  }
}

/** For a condition that reads nothing of the visit, one that never holds: there is no need to ask again. */
function compileRecordConditions(condition: ExpressionNode | null): CompiledExpression[] {
  return condition && readsVisit(condition)
    ? recordConditions(condition).map(compileExpression)
    : [() => false];
}
