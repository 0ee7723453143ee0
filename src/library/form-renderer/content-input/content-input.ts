/*
 * Draws a field's label and help as one message that may fold away while the field is not active.
 * The active state is read once, on init, and classes and hiding follow from it, while the text is
 * computed from the field.
 */
import { Component, OnInit, computed, inject } from '@angular/core';
import { FieldTemplateIcons } from '@library/foundation/forms/field-classes';
import { FormFunctions } from '@library/foundation/forms/form-functions';
import { Message } from '@library/kit/message/message';
import { FieldView } from '@library/form-engine/field-host/field-view';
import { WorkflowService } from '@library/form-engine/workflow/workflow-service';

/** A text between the fields of a form. */
@Component({
  selector: 'kn-content-input',
  imports: [Message],
  template: `
    <kn-message
      [class]="classes"
      [icon]="field.template && icons[field.template]"
      [content]="text()"
      [collapsed]="!isActive && !field.templateConfig?.expandWhenInactive"
      [showExpander]="!field.templateConfig?.alwaysExpanded"
    />
  `,
})
export class ContentInput extends FieldView implements OnInit {
  private readonly workflow = inject(WorkflowService);

  protected readonly icons = FieldTemplateIcons;
  protected isActive = false;
  protected classes: string[] = [];
  protected readonly text = computed(() => {
    const { label, help = '' } = this.field;
    // Label 'Safety' with help 'Wear a hat' gives '### Safety\r\nWear a hat', a heading above the
    // text; without a label the help stands alone.
    return label ? `### ${label}\r\n${help}` : help;
  });

  ngOnInit(): void {
    const { template, templateConfig } = this.field;
    // Comes first, as the classes and the hiding below depend on it.
    this.isActive = this.workflow.isActive(this.field);
    this.classes = FormFunctions.getContentClasses(templateConfig, this.isActive, template);
    if (!this.isActive && templateConfig?.hideWhenInactive) this.node.hideForGood();
  }
}
