/*
 * Shows a field's label as a heading above its help, with an icon chosen by its template. Label
 * 'Note' and help 'Wait' give '### Note\r\nWait'; either may be missing.
 */
import { Component, computed } from '@angular/core';
import { FieldTemplateIcons } from '@library/foundation/forms/field-classes';
import { FormFunctions } from '@library/foundation/forms/form-functions';
import { FieldView } from '@library/form-engine/field-host/field-view';
import { Message } from '@library/kit/message/message';

/** A text between the fields, open and without a button to fold it. */
@Component({
  selector: 'kn-field-message',
  imports: [Message],
  template: `
    <kn-message
      [class]="classes()"
      [icon]="field.template && icons[field.template]"
      [content]="(field.label ? '### ' + field.label + '\\r\\n' : '') + (field.help ?? '')"
    />
  `,
})
export class FieldMessage extends FieldView {
  protected readonly icons = FieldTemplateIcons;
  /**
   * The fixed true asks for the classes of an active text, so the state of the workflow plays no
   * part.
   */
  protected readonly classes = computed(() =>
    FormFunctions.getContentClasses(this.field.templateConfig, true, this.field.template),
  );
}
