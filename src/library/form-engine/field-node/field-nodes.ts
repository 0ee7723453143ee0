import { Injector } from '@angular/core';
import { FieldType } from '@sdk';
import { LinkedControl } from '@library/controls/linked-control';
import { RuntimeField } from '@library/data/runtime-definition';
import { holdsQuestions } from '@library/foundation/records/field-types';
import { collectSteps, wasViewed } from '../containers/form-stepper/step-records';
import { originalField } from '../definition/original-field';
import { Scope } from '../scope/scope';
import { ScopeManager } from '../scope/scope-manager';
import { findShownError } from '../scope/validation-passes';
import { WorkflowService } from '../workflow/workflow-service';
import { FieldNode } from './field-node';
import { createControl } from './create-control';

/** The fields of one scope that the form asks for. */
export class FieldNodes {
  private readonly nodes = new Map<RuntimeField, FieldNode>();
  /** For records of another time, which a section shows beside the present one. */
  private readonly others: FieldNode[] = [];

  constructor(
    private readonly scopeManager: ScopeManager,
    private readonly injector: Injector,
  ) {}

  /** From the first to the last. */
  get all(): FieldNode[] {
    return [...this.nodes.values()];
  }

  /** Also one that stands around this scope. */
  find(field: RuntimeField): FieldNode | undefined {
    return this.nodes.get(originalField(field)) ?? this.scopeManager.parent?.fields.find(field);
  }

  /** Whether a condition hides the field, also one that has not started. */
  isLeftOut(field: RuntimeField): boolean {
    const node = this.nodes.get(originalField(field));
    return node ? node.isLeftOut : !!field.parent && this.isLeftOut(field.parent);
  }

  /** Whether this user may fill the field in now, when it shows. */
  mayAnswer(field: RuntimeField): boolean {
    return !this.scopeManager.holdsPastAction && this.injector.get(WorkflowService).isOpen(field);
  }

  /** Starts a field, and all that comes into view with it, unless it has started before. */
  open(field: RuntimeField, record: Scope = this.scopeManager.scope): FieldNode {
    const original = originalField(field);
    const isPresent = record === this.scopeManager.scope;
    const known = isPresent ? this.nodes.get(original) : undefined;
    if (known) return known;
    const control: LinkedControl = this.scopeManager.getControl(original) ?? createControl(original.type);
    const place = {
      scopeManager: this.scopeManager,
      injector: this.injector,
      parent: this.findParent(original),
    };
    const node = new FieldNode(original, record, control, place);
    if (isPresent) this.nodes.set(original, node);
    else this.others.push(node);
    node.start();
    this.openAll(this.fieldsInside(original));
    return node;
  }

  openAll(fields: readonly RuntimeField[]): void {
    for (const field of fields) if (field.type !== FieldType.ActionGroup) this.open(field);
  }

  /** Has all rules act on what others have written into the record. */
  judge(): void {
    for (const node of this.all) {
      node.judge();
      node.items?.all().forEach(({ scopeManager }) => scopeManager.fields.judge());
    }
  }

  /**
   * Begins the first step that holds up an action before the user has come to it: its conditions may hide what is
   * missing, and its automatic values may answer it. False without such a step.
   */
  openInvalidStep(): boolean {
    for (const { original, control } of this.all) {
      if (original.type !== FieldType.Step || !control || !findShownError(control)) continue;
      const { size } = this.nodes;
      this.openAll(original.fields);
      if (this.nodes.size > size) return true;
    }
    return false;
  }

  /** From the last to the first, so that nothing outlives what it stands in. */
  end(): void {
    [...this.nodes.values(), ...this.others].reverse().forEach((node) => node.end());
    this.nodes.clear();
    this.others.length = 0;
  }

  private findParent({ parent }: RuntimeField): FieldNode | undefined {
    return parent && (this.find(parent) ?? this.findParent(parent));
  }

  /** A step begins when the user first comes to it; steppers inside another are part of it. */
  private fieldsInside(field: RuntimeField): RuntimeField[] {
    const workflow = this.injector.get(WorkflowService);
    if (!holdsQuestions(field)) return [];
    if (!workflow.isActive(field)) return field.fields;
    if (field.type === FieldType.Stepper) return collectSteps(field, () => true);
    const isAhead = field.type === FieldType.Step && !wasViewed(this.scopeManager.scope, field);
    return isAhead ? [] : field.fields;
  }
}
