import {
  Binding,
  Directive,
  DirectiveWithBindings,
  OnInit,
  TemplateRef,
  ViewContainerRef,
  inject,
  input,
  inputBinding,
  reflectComponentType,
} from '@angular/core';
import { FieldType } from '@sdk';
import { ValueInputMembers, valueInputs } from './value-inputs';

/** Joins an input to its value: by bindings of its own members, or by a directive that stands on it. */
export interface ValueInputLink {
  bindings?: Binding[];
  directives?: DirectiveWithBindings<unknown>[];
}

/**
 * Draws the input for a type of value, none for a type that has no single one. What the template holds goes beside
 * the label, or behind the field where it is marked with `actions`.
 */
@Directive({ selector: 'ng-template[knValueInput]' })
export class ValueInput implements OnInit {
  readonly type = input.required<FieldType>({ alias: 'knValueInput' });
  readonly members = input.required<ValueInputMembers>();
  readonly link = input<ValueInputLink>({});

  private readonly place = inject(ViewContainerRef);
  private readonly content = inject<TemplateRef<void>>(TemplateRef);

  ngOnInit(): void {
    const kind = valueInputs[this.type()];
    if (!kind) return;
    const { bindings = [], directives } = this.link();
    const members = kind.members.map((name) => inputBinding(name, () => this.members()[name]));
    const content = this.place.createEmbeddedView(this.content);
    // What a condition shows is there only after a first check, and would stay behind when the rest moves.
    content.detectChanges();
    const slots = reflectComponentType(kind.component)!.ngContentSelectors;
    this.place.createComponent(kind.component, {
      bindings: [...members, ...bindings],
      directives,
      projectableNodes: slots.map((slot) => content.rootNodes.filter((node) => slotOf(node) === slot)),
    });
  }
}

const slotOf = (node: Node) => (node instanceof Element && node.hasAttribute('actions') ? '[actions]' : '*');
