/*
 * Evaluates a field's condition against its scope and the counted answer. One path gives the
 * result for now; the other drops what depends on the visit and asks whether the rest holds. Both
 * build their context alike, and the second keeps its compiled parts for later calls.
 */
import { ExpressionFunctions } from '@library/foundation/expressions/expression-functions';
import { CompiledExpression, compileExpression } from '@library/expressions/compile-expression';
import { ExpressionParser } from '@library/expressions/expression-parser';
import type { FieldNode } from '../field-node/field-node';
import { ScopeManager } from '../scope/scope-manager';
import { readsVisit, recordConditions } from './visit';

/** Decides whether a field shows. */
export class ShowIfManager {
  /** None where the condition reads nothing of the visit. */
  private recordConditions?: CompiledExpression[] | null;

  constructor(
    private readonly node: FieldNode,
    private readonly scopeManager: ScopeManager,
    private readonly expressionParser: ExpressionParser,
  ) {}

  exec(): boolean {
    const { original: field, control, answer } = this.node;
    if (!control) {
      const consequence = "result defaulted to 'true'";
      console.warn(
        `ShowIfManager.exec - component.control null for field ${field.identifier}, ${consequence}`,
      );
      // A field without a control shows, whatever its condition says.
      return true;
    }
    return !!this.expressionParser.resolve(field.showIf, this.createContext(), answer.counted, 'Visibility');
  }

  /** Whether a condition that does not hold would hold for another user, or at another time. */
  tellsOfVisit(): boolean {
    // Undefined means not parsed yet, while null is a finished result, so the condition is parsed
    // only once.
    if (this.recordConditions === undefined) {
      const condition = this.expressionParser.parse(this.node.original.showIf!);
      this.recordConditions = readsVisit(condition)
        ? recordConditions(condition!).map(compileExpression)
        : null;
    }
    // Of "$user.isAdmin && a > 1" only "a > 1" is left, so a = 2 gives true. If every part reads
    // the visit, the list is empty and the answer is true as well; null gives false.
    return !!this.recordConditions?.every((condition) => this.holds(condition));
  }

  private holds(condition: CompiledExpression): boolean {
    try {
      return !!condition(this.node.answer.counted, this.createContext(), ExpressionFunctions);
    } catch {
      // A part that throws counts as not holding.
      return false;
    }
  }

  private createContext() {
    // The condition of a left-out field gets null, even if its control still has a value.
    const { control, isLeftOut } = this.node;
    return this.scopeManager.createContext(isLeftOut ? null : control?.value);
  }
}
