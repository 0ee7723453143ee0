import {
  Component,
  DestroyRef,
  ElementRef,
  afterNextRender,
  computed,
  effect,
  inject,
  signal,
  viewChild,
} from '@angular/core';
import { ErrorLine } from '@library/controls/error/error-line';
import { SaidByField } from '@library/controls/error/said-by-field';
import { provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Icon } from '@library/kit/icon/icon';
import { TranslatePipe } from '@ngx-translate/core';
import SignaturePad from 'signature_pad';
import { LabelledInput } from '../labelled-input';
import { letPenDraw } from './let-pen-draw';
import { ArrowPen } from './arrow-pen';

/** In pixels: less is a tick of the pen. The length of the picture says little, browsers pack it differently. */
const leastInk = 50;

/** Takes a signature; its value is the address of a PNG picture that holds its own data. */
@Component({
  selector: 'kn-signature',
  imports: [ErrorLine, Icon, SaidByField, TranslatePipe],
  templateUrl: './signature.html',
  styleUrl: './signature.css',
  host: { '[class.locked]': 'locked()' },
  providers: [provideValueAccessor(() => Signature)],
})
export class Signature extends LabelledInput<string> {
  readonly focused = signal(false);

  protected readonly locked = signal(false);
  protected readonly keys = { ...SharedTermsTK, ...CommonTK };

  private readonly destroyRef = inject(DestroyRef);
  private readonly canvas = viewChild.required<ElementRef<HTMLCanvasElement>>('canvas');
  private readonly pad = signal<SignaturePad | undefined>(undefined);
  private readonly isOpen = computed(() => !this.disabled && !this.locked());
  private readonly arrowPen = signal<ArrowPen | undefined>(undefined);
  protected readonly pen = computed(() => (this.isOpen() ? this.arrowPen() : undefined));
  /** The picture on the canvas, less the strokes that are no signature yet. */
  private drawn?: string;

  constructor() {
    super();
    afterNextRender(() => this.createPad());
    effect(() => (this.isOpen() ? this.pad()?.on() : this.pad()?.off()));
    effect(() => {
      const value = this.value || undefined;
      // What the user has just drawn is there already.
      if (this.pad() && value !== this.drawn) void this.draw(value);
    });
  }

  protected clear(): void {
    void this.draw(undefined);
    this.pen()?.goToStart();
    this.control.markAsDirty();
    this.control.setValue(null);
  }

  private createPad(): void {
    const canvas = this.canvas().nativeElement;
    const pad = new SignaturePad(canvas);
    pad.addEventListener('beforeUpdateStroke', () => this.scalePen());
    pad.addEventListener('endStroke', () => this.write());
    letPenDraw(pad, canvas);
    this.destroyRef.onDestroy(() => pad.off());
    this.pad.set(pad);
    this.arrowPen.set(new ArrowPen(canvas, () => this.write()));
  }

  private write(): void {
    if (!this.isOpen() || this.countInk() < leastInk) return;
    const picture = this.canvas().nativeElement.toDataURL();
    this.drawn = picture;
    this.control.markAsTouched();
    this.control.markAsDirty();
    this.control.setValue(picture);
  }

  private async draw(picture: string | undefined): Promise<void> {
    this.drawn = picture;
    const { context, width, height } = this.bitmap;
    context.resetTransform();
    context.clearRect(0, 0, width, height);
    if (!picture) return;
    const image = new Image();
    // A canvas that holds a picture of another site can't be read any more.
    image.crossOrigin = 'anonymous';
    image.src = picture;
    const isPicture = await image.decode().then(
      () => true,
      () => false,
    );
    // The user may have cleared the canvas or signed anew.
    if (!isPicture || this.drawn !== picture) return;
    context.resetTransform();
    context.drawImage(image, 0, 0, width, height);
  }

  /** The pad draws in pixels of the page, of which the canvas has more or fewer than its picture. */
  private scalePen(): void {
    const { context, width, height } = this.bitmap;
    const shown = this.canvas().nativeElement.getBoundingClientRect();
    context.setTransform(width / shown.width, 0, 0, height / shown.height, 0, 0);
  }

  private countInk(): number {
    const { context, width, height } = this.bitmap;
    const { data } = context.getImageData(0, 0, width, height);
    // Every fourth number tells how much a pixel covers.
    return data.filter((value, index) => index % 4 === 3 && value > 0).length;
  }

  private get bitmap() {
    const { nativeElement: canvas } = this.canvas();
    return { context: canvas.getContext('2d')!, width: canvas.width, height: canvas.height };
  }
}
