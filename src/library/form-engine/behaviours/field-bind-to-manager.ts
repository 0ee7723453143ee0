import { PatternUtil } from '@library/foundation/records/pattern-util';
import { ExpressionParser } from '@library/expressions/expression-parser';
import { Origin } from '../field-node/answer';
import type { FieldNode } from '../field-node/field-node';
import { mergeItems } from '../field-node/merge-items';
import { ScopeManager } from '../scope/scope-manager';
import { coerceToField } from './coerce-to-field';
import { ComputedUnit } from './computed-unit';
import { RuleLookup } from './rule-lookup';
import { readsVisit } from './visit';

const patternUtil = new PatternUtil();

/** Keeps a field equal to a computed value. */
export class FieldBindToManager {
  private readonly lookup = new RuleLookup();
  private readonly isOfVisit: boolean;
  /** The source whose unit is known, or looked up now. */
  private asked?: { source: unknown };

  /** Needs an injection context. */
  constructor(
    private readonly node: FieldNode,
    private readonly scopeManager: ScopeManager,
    private readonly expressionParser: ExpressionParser,
    private readonly write: (value: unknown, origin: Origin) => void,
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
    const source = this.getValue();
    if (this.unit) return this.findUnit(this.unit, source);
    const { content, origin } = node.answer;
    if (origin?.giver === 'user' && patternUtil.isEqual(source, origin.source)) return;
    this.write(node.items ? mergeItems(source, content, origin?.source) : source, { giver: 'rule', source });
  }

  /** As long as the source is the same, the stored unit stays; it is looked up once for what limits the choice. */
  private findUnit(unit: ComputedUnit, source: unknown): void {
    const { answer, hasInput } = this.node;
    if (!answer.origin && answer.content != null)
      this.write(answer.content, { giver: unit.isNamedBy(source) ? 'rule' : 'user', source });
    const { origin } = answer;
    const isSame = !!origin && patternUtil.isEqual(source, origin.source);
    if (this.asked ? patternUtil.isEqual(source, this.asked.source) : isSame && !hasInput) return;
    const asked = (this.asked = { source });
    void this.lookup.run(unit.find(source), (found) => {
      if (this.asked !== asked) return;
      if (found === undefined) this.asked = undefined;
      const isMissing = answer.content == null && answer.origin?.giver !== 'user';
      if (isSame && !isMissing) return;
      // What the user has chosen more closely stays his own.
      const giver = found && found === answer.content ? answer.origin!.giver : 'rule';
      this.write(found ?? null, found === undefined ? { giver } : { giver, source });
    });
  }
}
