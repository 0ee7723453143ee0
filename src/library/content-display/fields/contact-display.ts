import { Component, computed } from '@angular/core';
import { FieldType } from '@sdk';
import { anchorAddress } from '@library/display/anchor-address';
import { FieldDisplay } from './field-display';

const addresses: Partial<Record<FieldType, (value: string) => string>> = {
  [FieldType.Phone]: (value) => `tel:${value}`,
  [FieldType.Email]: (value) => `mailto:${value}`,
  [FieldType.Website]: anchorAddress,
};

/** Leads to whom a value names. */
@Component({
  selector: 'kn-phone-display, kn-email-display, kn-website-display',
  template: `
    @if (content(); as value) {
      <a [href]="address()" [attr.aria-label]="label()">{{ value }}</a>
    }
  `,
  styles: `
    /* Read out with the link. */
    :host::before {
      display: block;
      font-size: 0.875rem;
      font-weight: 600;
      content: attr(data-label) / '';
    }

    /* The column says it. */
    :host-context(td)::before {
      content: none;
    }
  `,
  host: { class: 'body-copy', '[attr.data-label]': 'field()?.label || null' },
})
export class ContactDisplay extends FieldDisplay<string> {
  protected readonly address = computed(() => addresses[this.field()!.type]?.(String(this.content())));
  /** Whoever goes from link to link hears whose number it is. */
  protected readonly label = computed(() => {
    const label = this.field()?.label;
    return label && `${label}: ${this.content()}`;
  });
}
