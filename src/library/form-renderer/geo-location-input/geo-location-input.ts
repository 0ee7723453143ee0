/*
 * Lets the user answer a position through two coordinates and a map, which share one set of
 * answers by part. A change in any part goes through change, which reports it and brings the other
 * parts into line, and check then decides whether the coordinates make a position. An extra
 * control, joined to the field's own, carries the error when they don't, so that half a position
 * can't pass for none.
 */
import { Component, DestroyRef, ElementRef, inject } from '@angular/core';
import { GeoLocation, isNumber } from '@sdk';
import { ErrorLine } from '@library/controls/error/error-line';
import { KnControl } from '@library/controls/kn-control';
import { ValueChangeListener } from '@library/controls/value-change-listener';
import { SmartFormsTK } from '@library/foundation/dictionaries/smart-forms';
import { MapInput } from '@library/inputs/map-input/map-input';
import { Coordinate } from '@library/inputs/number/coordinate';
import { joinPlace, splitPlace } from '@library/form-engine/places/place-answers';
import { Part, PartsInput } from '../parts-input/parts-input';
import { PartsBox } from '../parts-input/parts-box';

/** The map does not follow each key. */
const pause = 300;

/** A position, by its coordinates, on a map or where the device is. */
@Component({
  selector: 'kn-geo-location-input',
  imports: [Coordinate, ErrorLine, MapInput, PartsBox, ValueChangeListener],
  template: `
    <kn-parts-box [input]="this">
      @for (part of parts; track part.key) {
        @if (part.key === 'map') {
          <kn-map-input
            disableClear
            role="group"
            [class]="part.width"
            [attr.aria-label]="part.label"
            [control]="part.control"
            [value]="position()"
            [knValueChange]="part.change"
          />
        } @else if (!isSummary || !isDisabled()) {
          <div [class]="part.width">
            <kn-coordinate
              [class]="cssClass"
              [label]="part.label"
              [control]="part.control"
              [value]="coordinate(part)"
              [knValueChange]="part.change"
            >
              {{ isDisabled() ? '' : part.suffix }}
            </kn-coordinate>
          </div>
        }
      }
      <kn-error class="col-1of1" [control]="whole" />
    </kn-parts-box>
  `,
})
export class GeoLocationInput extends PartsInput {
  /**
   * The keys are those under which the answers hold the values: position reads 'map', and
   * coordinate reads the key of its part.
   */
  protected override readonly kinds = [
    { key: 'lat', label: SmartFormsTK.GeoLocationInputFieldLatitudeLabel, width: 'col-1of2' },
    { key: 'lng', label: SmartFormsTK.GeoLocationInputFieldLongitudeLabel, width: 'col-1of2' },
    { key: 'map', label: SmartFormsTK.GeoLocationInputFieldPositionLabel, width: 'col-1of1' },
  ];
  /** Wrong as long as what was typed is no position: the record then holds none, also in a draft. */
  protected readonly whole = new KnControl();
  /**
   * The pending update of the map. It is replaced with each key typed and cancelled when the
   * component goes, so it can't touch answers of a field that is no longer there.
   */
  private typing?: ReturnType<typeof setTimeout>;

  constructor() {
    super();
    inject(DestroyRef).onDestroy(() => clearTimeout(this.typing));
    const host: HTMLElement = inject(ElementRef).nativeElement;
    // Unlike blur, focusout bubbles up to the host. Moving from latitude to longitude stays inside
    // and reports nothing, while a relatedTarget of null, when nothing else takes the focus,
    // counts as leaving.
    host.addEventListener('focusout', ({ relatedTarget }) => {
      if (!host.contains(relatedTarget as Node | null)) this.whole.markAsTouched();
    });
  }

  override ngOnInit(): void {
    super.ngOnInit();
    // A disabled control takes no part in validation, so a field that can't be edited is not held
    // up by this one.
    if (this.control.disabled) this.whole.disable({ emitEvent: false });
    this.control.setControl('whole', this.whole, { emitEvent: false });
  }

  /** Both coordinates at zero stand for no place. */
  override clear(): void {
    this.fill({ lat: 0, lng: 0 });
  }

  protected position = () => this.answers()['map'] as GeoLocation | undefined;
  protected coordinate = ({ key }: Part) => this.answers()[key] as number | undefined;

  /**
   * An answer of the map is split into the parts and reported at once. A coordinate is reported at
   * once too, but the map waits: typing 5, 51 and 51.5 with less than 300 ms between the keys
   * moves it once, to 51.5.
   */
  protected override change(key: string, answer: unknown): void {
    clearTimeout(this.typing);
    if (key === 'map') return this.report(splitPlace(this.field, answer));
    this.report({ ...this.answers(), [key]: answer });
    // Reads the answers when the timer fires and not when the key was pressed, so the map gets the
    // latest of both coordinates.
    const follow = () => this.answers.update((now) => ({ ...now, map: joinPlace(this.field, now) }));
    this.typing = setTimeout(follow, pause);
  }

  protected override check(): void {
    const { lat, lng } = this.answers();
    // A latitude of 7 alone is incomplete, and so are two numbers that give no place. With both
    // inputs empty there is no error here, as that is a matter of whether the field is required.
    const isIncomplete = (isNumber(lat) || isNumber(lng)) && !joinPlace(this.field, this.answers());
    this.whole.setUnreadable(isIncomplete ? this.text(SmartFormsTK.GeoLocationInputErrorInvalid) : undefined);
    super.check();
  }
}
