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
    node.isStepAhead = this.isStepAhead(original);
    node.start();
    this.openAll(this.fieldsInside(original));
    return node;
  }

  /** In a step that the user has not come to only what is bound to other answers. */
  openAll(fields: readonly RuntimeField[]): void {
    const isAhead = !!fields.length && !!this.findParent(fields[0])?.isAhead;
    for (const field of fields) {
      if (field.type !== FieldType.ActionGroup && (!isAhead || holdsBound(field))) this.open(field);
    }
  }

  /** The user comes to a step. */
  begin(step: RuntimeField): void {
    const node = this.open(step);
    if (!node.isStepAhead) return;
    node.isStepAhead = false;
    this.complete(node.original.fields);
    node.fillInside();
  }

  /** Has all rules act on what others have written into the record. */
  judge(): void {
    for (const node of this.all) {
      node.judge();
      node.items?.all().forEach(({ scopeManager }) => scopeManager.fields.judge());
    }
  }

  /** Asks the device for the places that have held up an action, or a dialog: nobody else can give some of them. */
  locateMissing(): void {
    this.all.forEach((node) => node.locateMissing());
  }

  /**
   * Begins the first step that holds up an action before the user has come to it: its conditions may hide what is
   * missing, and its automatic values may answer it. False without such a step.
   */
  openInvalidStep(): boolean {
    const step = this.all.find(
      ({ isStepAhead, control }) => isStepAhead && control && findShownError(control),
    );
    if (step) this.begin(step.original);
    return !!step;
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

  /** Opens what was left out as long as the step was ahead. */
  private complete(fields: readonly RuntimeField[]): void {
    this.openAll(fields);
    for (const field of fields) {
      if (holdsQuestions(field)) this.complete(field.fields);
      const items = this.nodes.get(field)?.items?.all() ?? [];
      items.forEach(({ scopeManager }) => scopeManager.fields.complete(field.fields));
    }
  }

  private isStepAhead(field: RuntimeField): boolean {
    const isActive = field.type === FieldType.Step && this.injector.get(WorkflowService).isActive(field);
    return isActive && !wasViewed(this.scopeManager.scope, field);
  }

  /** Steppers inside another are part of it. */
  private fieldsInside(field: RuntimeField): RuntimeField[] {
    const workflow = this.injector.get(WorkflowService);
    if (!holdsQuestions(field)) return [];
    if (!workflow.isActive(field)) return field.fields;
    return field.type === FieldType.Stepper ? collectSteps(field, () => true) : field.fields;
  }
}

const holdsBound = ({ bindTo, fields }: RuntimeField): boolean => !!bindTo || fields.some(holdsBound);
