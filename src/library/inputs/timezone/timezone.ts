/*
 * Lets the user choose a time zone through an autocomplete that works on this component's own
 * control. Each search replaces the options with the zones whose translated name contains the
 * typed letters, after lettersOf has reduced both sides. A field that may be edited and has no
 * value yet starts with the zone of the device, set without an event.
 */
import { Component, computed, output, signal } from '@angular/core';
import { KnControlValueAccessor, provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { TimezonesTK } from '@library/foundation/dictionaries/timezones';
import { TranslatePipe } from '@ngx-translate/core';
import { getLocalTimeZone } from '@sdk';
import { Autocomplete } from '../autocomplete/autocomplete';

/** A time zone, found by its name in the user's language; the value is its IANA name. */
@Component({
  selector: 'kn-timezone',
  imports: [Autocomplete, TranslatePipe],
  template: `
    <kn-autocomplete
      [control]="control"
      [options]="options()"
      [nameProperty]="nameOf"
      [placeholder]="keys.TimeZoneInputPlaceholder | translate"
      (searchChange)="search($event)"
    />
  `,
  providers: [provideValueAccessor(() => Timezone)],
})
export class Timezone extends KnControlValueAccessor<string> {
  override readonly valueChange = output<string | undefined>();

  private readonly text = injectText();
  protected readonly keys = CommonTK;
  protected readonly options = signal<string[]>([]);
  private readonly zones = computed(() =>
    Object.keys(TimezonesTK).map((zone) => ({ zone, letters: lettersOf(this.nameOf(zone)) })),
  );

  /**
   * An arrow function, since the autocomplete gets it as a bare value and it needs this. A zone
   * that the dictionary lacks is shown by its IANA name.
   */
  protected readonly nameOf = (zone: string): string => {
    const key = (TimezonesTK as Partial<Record<string, string>>)[zone];
    return key ? this.text(key) : zone;
  };

  protected search(text = ''): void {
    // "sao p" becomes "saop" and is found in "saopaulo". An empty text is part of every name, so
    // it lists all zones.
    const wanted = lettersOf(text);
    const found = this.zones().filter(({ letters }) => letters.includes(wanted));
    this.options.set(found.map(({ zone }) => zone));
  }

  /** Who may choose a zone begins with the device's own. */
  protected override onDisabledChanges(isDisabled: boolean): void {
    if (isDisabled || this.control.value) return;
    this.control.setValue(getLocalTimeZone(), { emitEvent: false });
  }
}

/** Nobody types the slashes and hyphens of the names, nor always their accents. */
function lettersOf(text: string): string {
  // NFD splits "ã" into "a" and a combining mark. The mark is neither a letter nor a number, so
  // the next step drops it with the blanks and slashes.
  return text
    .normalize('NFD')
    .replace(/[^\p{L}\p{N}]/gu, '')
    .toLowerCase();
}
