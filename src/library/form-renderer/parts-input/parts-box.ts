/*
 * Draws the common frame of inputs that take a place in parts: actions in the header, a progress
 * bar, the projected parts and the errors below them. It keeps no state of its own; it reads
 * everything from the `PartsInput` handed in and passes clicks back to its `clear` and `locate`. A
 * disabled place loses both actions, and a disabled summary also shows its content as text.
 */
import { Component, booleanAttribute, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ErrorLine } from '@library/controls/error/error-line';
import { DataDisplayPipe } from '@library/display/pipes/data-display-pipe';
import { toDataDisplayInfo } from '@library/display/to-data-display-info';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Icon } from '@library/kit/icon/icon';
import { Progress } from '@library/kit/progress/progress';
import { FieldBox } from '@library/form-engine/containers/field-box/field-box';
import { PartsInput } from './parts-input';

/** What stands around the parts of a place. */
@Component({
  selector: 'kn-parts-box',
  imports: [DataDisplayPipe, ErrorLine, FieldBox, Icon, Progress, TranslatePipe],
  template: `
    @let place = input();
    <kn-field-box
      [field]="place.field"
      [small]="place.isSummary && place.isDisabled()"
      [error]="place.hasError()"
    >
      <span boxHeader class="actions">
        @if (!place.isDisabled()) {
          <button
            type="button"
            class="kn-action"
            [title]="keys.ActionClear | translate"
            (click)="place.clear()"
          >
            <kn-icon name="backspace" />
          </button>
          @if (canLocate()) {
            <button
              type="button"
              class="kn-action"
              [title]="keys.ActionGeolocate | translate"
              (click)="place.locate()"
            >
              <kn-icon name="myLocation" />
            </button>
          }
        }
      </span>
      <kn-progress [inProgress]="place.isLocating" />
      @if (place.isSummary && place.isDisabled()) {
        <p>{{ place.content | dataDisplay: displayInfo() }}</p>
      }
      <div class="grid"><ng-content /></div>
      <kn-error [control]="place.control" />
      @if (place.guard; as guard) {
        <kn-error [control]="guard" />
      }
    </kn-field-box>
  `,
  styles: `
    .actions {
      display: flex;
      flex: none;
      margin-block: -0.25rem;
    }
  `,
})
export class PartsBox {
  readonly input = input.required<PartsInput>();
  /**
   * True when left out, and also as a bare attribute; the string "false" turns it off. An input
   * that can't use the device has to say so.
   */
  readonly canLocate = input(true, { transform: booleanAttribute });

  /**
   * Templates reach members of the class, not imports, so the keys need a field here.
   */
  protected readonly keys = SharedTermsTK;
  protected readonly displayInfo = computed(() => toDataDisplayInfo(this.input().field));
}
