import { FieldType } from '@sdk';
import { ExpressionParser } from '@library/expressions/expression-parser';
import { RuntimeVariation } from '@library/data/runtime-definition';
import { presentField } from '../definition/original-field';
import { ScopeManager } from '../scope/scope-manager';
import type { FieldNode } from '../field-node/field-node';

/** Gives a field the presentation and the rules of its first variation that applies. */
export class FieldVariationManager {
  constructor(
    private readonly node: FieldNode,
    private readonly scopeManager: ScopeManager,
    private readonly expressionParser: ExpressionParser,
  ) {}

  /** Answers whether the field has changed. */
  update(): boolean {
    const { original: field, control, answer } = this.node;
    if (!control) {
      console.warn(`FieldVariationManager.update - component.control null for field ${field.identifier}`);
      return false;
    }
    const variation = field.variations.find((each) => this.applies(each));
    if (variation === answer.variation) return false;
    answer.variation = variation;
    const { label, help, placeholder, validators, options } = variation ?? field;
    const hasOptions = field.type === FieldType.Choice || field.type === FieldType.MultiChoice;
    const presented = presentField(field, {
      ...{ label, help, placeholder, validators },
      ...(hasOptions && { options }),
    });
    this.node.present(presented);
    this.scopeManager.updateControl(field, validators);
    // Its rules judge at once. Inputs take an event of their control for an answer.
    const { status } = control;
    control.updateValueAndValidity({ onlySelf: true, emitEvent: false });
    // Asked for each question, a large form would stand still.
    if (control.status !== status) control.parent?.updateValueAndValidity();
    return true;
  }

  private applies({ condition }: RuntimeVariation): boolean {
    const { control, answer } = this.node;
    const context = this.scopeManager.createContext(control?.value);
    return !!this.expressionParser.resolve(condition, context, answer.counted, 'get variation');
  }
}
