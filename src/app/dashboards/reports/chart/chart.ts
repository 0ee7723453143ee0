import { Component, DestroyRef, ElementRef, effect, inject, input, signal, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Message } from '@library/kit/message/message';
import { Chart as CanvasChart, ChartConfiguration, registerables } from 'chart.js';
import 'chartjs-adapter-date-fns';
import DataLabels from 'chartjs-plugin-datalabels';

CanvasChart.register(...registerables, DataLabels);

/** Draws a chart on a canvas of its own; on paper stands a picture of it. */
@Component({
  selector: 'kh-chart',
  imports: [Message, TranslatePipe],
  template: `
    @if (hasFailed()) {
      <kn-message class="error" icon="errorSolid" [content]="keys.ErrorUnknown | translate" />
    }
    <div class="screen" [hidden]="hasFailed()" [style.aspect-ratio]="ratio()">
      <canvas role="img" [attr.aria-label]="description()" #canvas></canvas>
    </div>
    <img alt="" #picture />
  `,
  styleUrl: './chart.css',
  host: { '(window:beforeprint)': 'takePicture()' },
})
export class Chart {
  readonly config = input.required<ChartConfiguration>();
  /** For readers of the screen. */
  readonly description = input('');

  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  private readonly canvas = viewChild.required<ElementRef<HTMLCanvasElement>>('canvas');
  private readonly picture = viewChild.required<ElementRef<HTMLImageElement>>('picture');
  protected readonly ratio = signal(1);
  private chart?: CanvasChart;
  /** A type that nobody knows, or options that contradict each other. */
  readonly hasFailed = signal(false);
  protected readonly keys = SharedTermsTK;

  constructor() {
    this.followSize();
    effect((onCleanup) => {
      const [canvas, config] = [this.canvas().nativeElement, this.config()];
      // One that failed half-way holds the canvas, too.
      onCleanup(() => CanvasChart.getChart(canvas)?.destroy());
      try {
        this.chart = new CanvasChart(canvas, config);
        this.hasFailed.set(false);
      } catch (error) {
        console.error('Chart', error);
        this.hasFailed.set(true);
      }
    });
  }

  getPicture(): string {
    return this.canvas().nativeElement.toDataURL('image/png');
  }

  /** Printing waits neither for an animation nor for the framework. */
  protected takePicture(): void {
    this.chart?.update('none');
    this.picture().nativeElement.src = this.getPicture();
  }

  /** Wide charts stay low enough to be seen whole. */
  private followSize(): void {
    const observer = new ResizeObserver(() => {
      const [width, height] = [this.host.clientWidth, window.innerHeight];
      this.ratio.set(width / 1.5 > height ? 3 : width * 1.5 > height ? 2 : 1);
    });
    observer.observe(this.host);
    inject(DestroyRef).onDestroy(() => observer.disconnect());
  }
}
