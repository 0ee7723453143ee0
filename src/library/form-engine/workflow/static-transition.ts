/*
 * Evaluates the `showIf` of one transition against the current scope, and again when a listener on
 * one of the controls it depends on fires. The latest result stands in `isVisible`; `onChange` is
 * called when it flips, but not for the first evaluation in the constructor. Whoever creates an
 * instance ends its listening with `release`.
 */
import { ExpressionFunctions } from '@library/foundation/expressions/expression-functions';
import { ExpressionParser } from '@library/expressions/expression-parser';
import { RuntimeTransition } from '@library/data/runtime-definition';
import { ControlListeners } from '../scope/control-listeners';
import { ScopeManager } from '../scope/scope-manager';

/** A way out of the record's state, offered while its condition holds. */
export class StaticTransition {
  private readonly listeners = new ControlListeners();
  private readonly condition;
  isVisible: boolean;

  constructor(
    readonly transition: RuntimeTransition,
    expressionParser: ExpressionParser,
    private readonly scopeManager: ScopeManager,
    private readonly onChange: () => void,
  ) {
    const { showIf, dependencies } = transition;
    this.condition = showIf ? expressionParser.getFunc(showIf) : null;
    // The condition is null here as well as without a `showIf`, and `evaluate` answers true for
    // both; the warning is what tells them apart.
    if (showIf && !this.condition) console.warn(`Parse transition ${this.describe()}`);
    this.isVisible = this.evaluate();
    for (const field of dependencies) {
      const control = scopeManager.getControl(field);
      if (control) this.listeners.listen(control, () => this.update());
    }
  }

  release(): void {
    this.listeners.release();
  }

  private update(): void {
    const isVisible = this.evaluate();
    // With `name == 'x'`, going from 'a' to 'b' gives false twice, so `onChange` is not called.
    if (isVisible === this.isVisible) return;
    this.isVisible = isVisible;
    this.onChange();
  }

  /** An action whose condition cannot be judged is offered. */
  private evaluate(): boolean {
    if (!this.condition) return true;
    try {
      return !!this.condition(
        this.scopeManager.createScope(),
        this.scopeManager.createContext(),
        ExpressionFunctions,
      );
    } catch (error) {
      console.warn(`Execute ${this.describe()}`, error);
      return true;
    }
  }

  private describe(): string {
    const { source, target, action, showIf } = this.transition;
    return `'${source} > ${target} [${action}]' showIf '${showIf}'`;
  }
}
