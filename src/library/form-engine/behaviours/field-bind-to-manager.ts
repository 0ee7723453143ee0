import { PatternUtil } from '@library/foundation/records/pattern-util';
import { ExpressionParser } from '@library/expressions/expression-parser';
import type { FieldNode } from '../field-node/field-node';
import { mergeItems } from '../field-node/merge-items';
import { ScopeManager } from '../scope/scope-manager';
import { coerceToField } from './coerce-to-field';
import { ComputedUnit } from './computed-unit';
import { readsVisit } from './visit';

const patternUtil = new PatternUtil();

/** Keeps a field equal to a computed value. */
export class FieldBindToManager {
  private readonly isOfVisit: boolean;
  private isLookedUp = false;

  constructor(
    private readonly node: FieldNode,
    private readonly scopeManager: ScopeManager,
    private readonly expressionParser: ExpressionParser,
    private readonly write: (value: unknown) => void,
    private readonly unit?: ComputedUnit,
  ) {
    this.isOfVisit = readsVisit(expressionParser.parse(node.original.bindTo!));
  }

  getValue(): unknown {
    const { original: field, control } = this.node;
    const context = this.scopeManager.createContext(control?.value);
    const scope = this.scopeManager.createScope();
    return coerceToField(this.expressionParser.resolve(field.bindTo, context, scope, 'BindTo'), field);
  }

  /** What the user changed stays until the source changes, too, and so does what he adds to the items of a list. */
  run(): void {
    const { node } = this;
    // Whoever fills in the form; but the name of the user belongs only where this one answers.
    if (!(this.isOfVisit ? node.isOpen : node.isComputed)) return;
    const value = this.getValue();
    const { content, origin, known } = node.answer;
    const { bound } = known;
    const isSame = patternUtil.isEqual(value, bound);
    known.bound = value;
    if (this.unit) this.findUnit(this.unit, value, isSame || (bound === undefined && content != null));
    else if (!isSame || origin?.giver !== 'user')
      this.write(node.items ? mergeItems(value, content, bound) : value);
  }

  /** As long as the source is the same, the stored unit stays; it is looked up once for what limits the choice. */
  private findUnit(unit: ComputedUnit, value: unknown, isSame: boolean): void {
    if (isSame && this.isLookedUp) return;
    this.isLookedUp = true;
    void unit.find(value, (found) => {
      if (!isSame || this.node.answer.content == null) this.write(found);
    });
  }
}
