/*
 * Puts a signature into the page twice and lets the style sheet display one form at a time: on
 * screen a button that carries the image as its content, in print the image itself, since nothing
 * can be opened on paper. Without a label the button reads the translated view action, while the
 * image gets an empty alternative text.
 */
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
    <img [src]="data().signature" [alt]="data().label ?? ''" />
  `,
  styleUrl: './data-display-value.css',
  styles: `
    img {
      display: none;
      max-width: min(100%, 16rem);
    }

    @media print {
      img {
        display: block;
      }

      kn-content-button {
        display: none;
      }
    }
  `,
})
export class DataDisplaySignature {
  static readonly isDataAccepted = isDataDisplaySignatureValue;
  readonly data = input.required<DataDisplaySignatureValue>();
  protected readonly keys = SharedTermsTK;
}
