import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Icon } from '@library/kit/icon/icon';
import { TranslatePipe } from '@ngx-translate/core';
import { Component, DestroyRef, ElementRef, inject, model, output } from '@angular/core';

const length = 4;
/** The last dot is seen before the next screen comes. */
const pause = 250;

/** Four digits, by thumb or by keyboard. */
@Component({
  selector: 'kv-pin-pad',
  imports: [Icon, TranslatePipe],
  template: `
    <div class="marks" role="status" [attr.aria-label]="pin().length + ' / ' + length">
      @for (place of places; track place) {
        <i [class.filled]="place < pin().length"></i>
      }
    </div>
    <div class="digits">
      @for (digit of digits; track digit) {
        <button type="button" [class.last]="digit === '0'" (click)="add(digit)">{{ digit }}</button>
      }
      <button type="button" [attr.aria-label]="keys.ActionDelete | translate" (click)="takeBack()">
        <kn-icon name="backspace" />
      </button>
    </div>
  `,
  styleUrl: './pin-pad.css',
  host: { '(document:keydown)': 'press($event)' },
})
export class PinPad {
  readonly pin = model('');
  readonly complete = output<string>();

  protected readonly keys = SharedTermsTK;
  protected readonly length = length;
  protected readonly places = [0, 1, 2, 3];
  protected readonly digits = [...'1234567890'];
  private readonly host: Element = inject(ElementRef).nativeElement;
  private checking?: ReturnType<typeof setTimeout>;

  constructor() {
    inject(DestroyRef).onDestroy(() => clearTimeout(this.checking));
  }

  protected press({ key, repeat, ctrlKey, metaKey, altKey }: KeyboardEvent): void {
    // A dialog lies over the lock.
    if (this.host.closest('[inert]')) return;
    // A key that is held down is one digit, and none with which the browser does something, as Ctrl+0.
    if (repeat || ctrlKey || metaKey || altKey) return;
    if (this.digits.includes(key)) this.add(key);
    else if (key === 'Backspace') this.takeBack();
  }

  protected add(digit: string): void {
    // Whoever chooses a PIN types on with its repetition.
    if (this.pin().length === length) this.finish();
    this.change(this.pin() + digit);
  }

  protected takeBack(): void {
    this.change(this.pin().slice(0, -1));
  }

  private change(pin: string): void {
    this.pin.set(pin);
    clearTimeout(this.checking);
    if (pin.length === length) this.checking = setTimeout(() => this.finish(), pause);
  }

  private finish(): void {
    clearTimeout(this.checking);
    const pin = this.pin();
    this.pin.set('');
    this.complete.emit(pin);
  }
}
