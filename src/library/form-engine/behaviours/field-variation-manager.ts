import { FieldType } from '@sdk';
import { ExpressionParser } from '@library/expressions/expression-parser';
import { RuntimeVariation } from '@library/data/runtime-definition';
import { presentField } from '../definition/original-field';
import { ScopeManager } from '../scope/scope-manager';
import { countedRecord } from '../field-node/counted-record';
import type { FieldNode } from '../field-node/field-node';

/** Gives a field the presentation and the rules of its first variation that applies. */
export class FieldVariationManager {
  private current?: RuntimeVariation;

  constructor(
    private readonly node: FieldNode,
    private readonly scopeManager: ScopeManager,
    private readonly expressionParser: ExpressionParser,
  ) {}

  /** Answers whether the field has changed. */
  update(): boolean {
    const { original: field, control } = this.node;
    if (!control) {
      console.warn(`FieldVariationManager.update - component.control null for field ${field.identifier}`);
      return false;
    }
    const variation = field.variations.find((each) => this.applies(each));
    if (variation === this.current) return false;
    this.current = variation;
    const { label, help, placeholder, validators, options } = variation ?? field;
    const hasOptions = field.type === FieldType.Choice || field.type === FieldType.MultiChoice;
    const presented = presentField(field, {
      ...{ label, help, placeholder, validators },
      ...(hasOptions && { options }),
    });
    this.node.present(presented);
    this.node.answer.question = variation ?? field;
    this.scopeManager.updateControl(field, validators);
    return true;
  }

  private applies({ condition }: RuntimeVariation): boolean {
    const { control, answer } = this.node;
    const context = this.scopeManager.createContext(control?.value);
    return !!this.expressionParser.resolve(condition, context, countedRecord(answer.scope), 'get variation');
  }
}
