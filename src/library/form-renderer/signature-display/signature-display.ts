/*
 * Shows a drawn signature as an image under the field's label, taking the image source straight
 * from the field's content.
 */
import { Component } from '@angular/core';
import { isString } from '@sdk';
import { FieldView } from '@library/form-engine/field-host/field-view';

/** A signature as it was drawn. */
@Component({
  selector: 'kn-signature-display',
  template: `
    @if (field.label; as label) {
      <strong>{{ label }}</strong>
    }
    @if (source; as source) {
      <img alt="" [src]="source" />
    }
  `,
  styles: `
    img {
      display: block;
      max-width: 100%;
    }
  `,
})
export class SignatureDisplay extends FieldView {
  protected get source(): string | undefined {
    // Content that is no string gives undefined, and the template then renders no image.
    return isString(this.content) ? this.content : undefined;
  }
}
