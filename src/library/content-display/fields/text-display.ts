import { Component } from '@angular/core';
import { FieldDisplay } from './field-display';

/** A value as it is stored. */
@Component({
  selector: 'kn-text-display',
  template: ` <p>{{ content() }}</p> `,
})
export class TextDisplay extends FieldDisplay {}
