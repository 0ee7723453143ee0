import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DataDisplaySignatureValue } from '@library/data/display/data-display-value';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { isDataDisplaySignatureValue } from '../values/value-guards';
import { ContentButton } from './content-button';

@Component({
  selector: 'kn-data-display-signature',
  imports: [ContentButton, TranslatePipe],
  template: `
    <kn-content-button size="fit" [content]="{ imageUrl: data().signature }">
      <span>{{ data().label ?? (keys.ActionView | translate) }}</span>
    </kn-content-button>
  `,
  styleUrl: './data-display-value.css',
})
export class DataDisplaySignature {
  static readonly isDataAccepted = isDataDisplaySignatureValue;
  readonly data = input.required<DataDisplaySignatureValue>();
  protected readonly keys = SharedTermsTK;
}
