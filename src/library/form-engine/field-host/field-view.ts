import { Directive } from '@angular/core';
import { LinkedControl } from '@library/controls/linked-control';
import { RuntimeField } from '@library/data/runtime-definition';
import { FieldNode } from '../field-node/field-node';
import { Scope } from '../scope/scope';
import { CssClasses } from './field-type-component';

/** The base of the components that show one field. Templates may read every member. */
@Directive()
export abstract class FieldView<Control extends LinkedControl = LinkedControl> {
  /** These four are there before the component is drawn, and stay. */
  node!: FieldNode;
  contentChange?: { emit(value: unknown): void };
  suffix?: string;
  hostClass?: CssClasses;

  get field(): RuntimeField {
    return this.node.field();
  }

  get control(): Control {
    return this.node.control as Control;
  }

  get scope(): Scope {
    return this.node.answer.scope;
  }

  get content(): unknown {
    return this.node.answer.value();
  }

  get cssClass(): CssClasses | undefined {
    const marker = this.node.warning?.marker();
    return marker ? [this.hostClass ?? [], marker].flat() : this.hostClass;
  }
}
