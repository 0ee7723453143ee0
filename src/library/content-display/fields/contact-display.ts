/*
 * Turns a phone number, an email address or a website into a link. The three components share
 * template, style and host class through the constants below, and differ only in toAddress, which
 * the base class calls with the content.
 */
import { Component, Directive, computed } from '@angular/core';
import { anchorAddress } from '@library/display/anchor-address';
import { FieldDisplay } from './field-display';

const template = `
  @if (content(); as value) {
    <a [href]="address()" [attr.aria-label]="label()">{{ value }}</a>
  }
`;
const styleUrl = '../links/line-link.css';
const host = { class: 'body-copy' };

/** Leads to whom a value names. */
@Directive()
abstract class ContactDisplay extends FieldDisplay<string> {
  /**
   * Runs only when the template reads it, inside its check for content, so null does not end up as
   * an address named 'null'.
   */
  protected readonly address = computed(() => this.toAddress(String(this.content())));
  /** Whoever goes from link to link hears whose number it is. */
  protected readonly label = computed(() => {
    const label = this.field()?.label;
    // With the label 'Office' and the value '112' this is 'Office: 112'. Without a label the
    // attribute is left off, and the link is known by its text.
    return label && `${label}: ${this.content()}`;
  });

  protected abstract toAddress(value: string): string;
}

@Component({ selector: 'kn-phone-display', template, styleUrl, host })
export class PhoneDisplay extends ContactDisplay {
  protected toAddress(value: string): string {
    return `tel:${value}`;
  }
}

@Component({ selector: 'kn-email-display', template, styleUrl, host })
export class EmailDisplay extends ContactDisplay {
  protected toAddress(value: string): string {
    return `mailto:${value}`;
  }
}

@Component({ selector: 'kn-website-display', template, styleUrl, host })
export class WebsiteDisplay extends ContactDisplay {
  protected toAddress(value: string): string {
    return anchorAddress(value);
  }
}
