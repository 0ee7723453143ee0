import {
  Component,
  DestroyRef,
  ElementRef,
  afterNextRender,
  afterRenderEffect,
  computed,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Message } from '@library/kit/message/message';
import { Skeleton } from '@library/kit/skeleton/skeleton';
import { Chart as CanvasChart, ChartConfiguration, registerables } from 'chart.js';
import 'chartjs-adapter-date-fns';
import DataLabels from 'chartjs-plugin-datalabels';
import { getChartStyle } from './chart-types';
import { drawWithSlices, fontSize, listSlices } from './slice-list';

CanvasChart.register(...registerables, DataLabels);
CanvasChart.defaults.font.size = fontSize;
// Areas would cover the scale.
CanvasChart.defaults.set('scales.radialLinear', {
  pointLabels: { font: { size: fontSize } },
  ticks: { z: 1 },
});

/** Draws a chart on a canvas of its own; on paper stands a picture of it. */
@Component({
  selector: 'kh-chart',
  imports: [Message, Skeleton, TranslatePipe],
  template: `
    @if (hasFailed()) {
      <kn-message class="error" icon="errorSolid" [content]="keys.ErrorUnknown | translate" />
    }
    <div class="screen" [hidden]="hasFailed()" [style.aspect-ratio]="ratio()">
      <canvas role="img" [hidden]="!config()" [attr.aria-label]="description()" #canvas></canvas>
      @if (!config()) {
        <kn-skeleton />
      }
    </div>
    <img alt="" #picture />
    @if (slices().length && !hasFailed()) {
      <ul>
        @for (slice of slices(); track $index) {
          <li>
            <span class="colour" [style.background]="slice.colour"></span>
            <span>{{ slice.name }}</span>
            <span class="number">{{ slice.value }}</span>
            <span class="number">{{ slice.share }}</span>
          </li>
        }
      </ul>
    }
  `,
  styleUrl: './chart.css',
  host: { '(window:beforeprint)': 'takePicture()', '(window:resize)': 'fit()' },
})
export class Chart {
  /** Until it is there, its place is. */
  readonly config = input<ChartConfiguration>();
  /** For readers of the screen. */
  readonly description = input('');

  protected readonly slices = computed(() => {
    const { type, data } = (this.config() ?? {}) as Partial<ChartConfiguration>;
    return type && data && getChartStyle(type).hasSlices ? listSlices(data) : [];
  });

  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  private readonly canvas = viewChild.required<ElementRef<HTMLCanvasElement>>('canvas');
  private readonly picture = viewChild.required<ElementRef<HTMLImageElement>>('picture');
  /** Known once the chart has its place. */
  protected readonly ratio = signal<number | undefined>(undefined);
  private chart?: CanvasChart;
  /** A type that nobody knows, or options that contradict each other. */
  readonly hasFailed = signal(false);
  protected readonly keys = SharedTermsTK;

  constructor() {
    const observer = new ResizeObserver(() => this.fit());
    observer.observe(this.host);
    // The observer tells of it a frame late: what stands below would move.
    afterNextRender(() => this.fit());
    inject(DestroyRef).onDestroy(() => observer.disconnect());
    const hasPlace = computed(() => this.ratio() !== undefined);
    afterRenderEffect((onCleanup) => {
      const [canvas, config] = [this.canvas().nativeElement, this.config()];
      if (!hasPlace() || !config) return;
      // One that failed half-way holds the canvas, too.
      onCleanup(() => CanvasChart.getChart(canvas)?.destroy());
      CanvasChart.defaults.font.family = getComputedStyle(this.host).fontFamily;
      CanvasChart.defaults.locale = document.documentElement.lang || navigator.language;
      try {
        this.chart = new CanvasChart(canvas, config);
        this.hasFailed.set(false);
      } catch (error) {
        console.error('Chart', error);
        this.hasFailed.set(true);
      }
    });
    // Safari's engine may not tell the library of a lower place.
    afterRenderEffect(() => {
      if (this.ratio()) this.chart?.resize();
    });
  }

  /** For whoever has nothing but the picture. */
  getPicture(): string {
    this.finish();
    const canvas = this.canvas().nativeElement;
    const [slices, width] = [this.slices(), this.chart?.width];
    return (slices.length && width ? drawWithSlices(canvas, width, slices) : canvas).toDataURL('image/png');
  }

  /** Printing waits neither for an animation nor for the framework. Settles when the picture can be drawn. */
  async takePicture(): Promise<void> {
    this.finish();
    const [canvas, picture] = [this.canvas().nativeElement, this.picture().nativeElement];
    const { width, height } = canvas;
    const src = canvas.toDataURL('image/png');
    // Safari counts the pages before it has read the picture.
    if (picture.src !== src) Object.assign(picture, { width, height, src });
    await picture.decode().catch(() => undefined);
  }

  /** An animation would go on from where it stands. */
  private finish(): void {
    this.chart?.stop();
    this.chart?.update('none');
  }

  /** Wide charts stay low enough to be seen whole. */
  protected fit(): void {
    const [width, height] = [this.host.clientWidth, window.innerHeight];
    this.ratio.set(width / 1.5 > height ? 3 : width * 1.5 > height ? 2 : 1);
  }
}
