/*
 * Shows the reports whose ids it is given, with the controls that narrow them, and prints them. On
 * init each id gets a pending entry; `load` asks the service for its config, and the outcome,
 * config or failure, replaces the entry. The configs that came go to `ReportFilters`, provided for
 * this page alone, whose signals the computed values read back. `isComplete` is set once the first
 * loads have settled; until then a remembered height can stand in for that of the controls.
 * Failures out of reach, of entries and of tiles, are gathered so that one message and one retry
 * can serve them.
 */
import {
  ApplicationRef,
  Component,
  DestroyRef,
  ElementRef,
  OnInit,
  PendingTasks,
  afterNextRender,
  computed,
  effect,
  inject,
  input,
  signal,
  viewChild,
  viewChildren,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { KeptPlace } from '@app/content/kept-place';
import { ShellTK } from '@app/core/dictionaries/shell';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { ErrorService } from '@app/core/errors/error-service';
import { waitAtMost } from '@app/core/wait-at-most';
import { TableAddress } from '@library/filters-tables/container/table-address';
import { FilterDisplay } from '@library/filters-tables/filters/filter-display/filter-display';
import { FilterInputs } from '@library/filters-tables/filters/filter-inputs/filter-inputs';
import { dateText } from '@library/display/texts/date-texts';
import { DeviceService } from '@library/foundation/device/device-service';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { injectMessage, injectText } from '@library/foundation/dictionaries/inject-text';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { KnDate } from '@library/inputs/date/date';
import { Radio } from '@library/inputs/radio/radio';
import { printPatience } from '@library/form-renderer/print-form/print-page';
import { Drawer } from '@library/kit/drawer/drawer';
import { Icon } from '@library/kit/icon/icon';
import { KeptHeights } from '@library/kit/kept-heights';
import { Message } from '@library/kit/message/message';
import { Panel } from '@library/kit/panel/panel';
import { Skeleton } from '@library/kit/skeleton/skeleton';
import type { ReportConfig } from '../report-models';
import { ReportService } from '../report-service';
import { ReportTile } from '../report-tile/report-tile';
import { ReportInterval, createDatePresets } from './date-presets';
import { Period, ReportFilters } from './report-filters';

const dayFormat = 'd MMM yyyy';

/**
 * With neither `config` nor `failure` the report is still on its way; `update` keeps the two from
 * standing side by side.
 */
interface ExpectedReport {
  id: string;
  config?: ReportConfig;
  /** Why it is not there. */
  failure?: unknown;
  load: () => void;
}

/** The reports that a node of the navigation names, with what narrows them. */
@Component({
  selector: 'kh-report-page',
  imports: [
    Drawer,
    FilterDisplay,
    FilterInputs,
    Icon,
    KeptPlace,
    KnDate,
    Message,
    Panel,
    Radio,
    ReportTile,
    Skeleton,
    TranslatePipe,
  ],
  templateUrl: './report-page.html',
  styleUrl: './report-page.css',
  providers: [ReportFilters, TableAddress],
})
export class ReportPage implements OnInit {
  readonly title = input<string>();
  readonly ids = input.required<string[]>();

  protected readonly filters = inject(ReportFilters);
  private readonly application = inject(ApplicationRef);
  private readonly tasks = inject(PendingTasks);
  private readonly service = inject(ReportService);
  protected readonly errors = inject(ErrorService);
  private readonly text = injectText();
  private readonly message = injectMessage();
  protected readonly keys = { ...CommonTK, ...SharedTermsTK, ...ShellTK, ...VeldraTK };

  protected readonly dayFormat = dayFormat;
  protected readonly reports = signal<readonly ExpectedReport[]>([]);
  protected readonly showFilters = signal(false);
  /** The native application can't print. */
  protected readonly isInBrowser = !inject(DeviceService).isNative();
  protected readonly isPrinting = signal(false);
  /** On a phone they would push the reports out of sight. */
  protected readonly showControls = signal(false);
  protected readonly hasControls = computed(() => {
    const { startDate, endDate, intervals } = this.filters.dates();
    return startDate || endDate || intervals || this.filters.onPage().entries.length > 0;
  });
  /**
   * Shows only the ends that the reports use: with a start alone the text is the day and a dash,
   * the space after it trimmed away.
   */
  protected readonly period = computed(() => {
    const { startDate, endDate } = this.filters.dates();
    if (!startDate && !endDate) return '';
    const [start, end] = [this.filters.start(), this.filters.end()].map((day) => dateText(day, dayFormat));
    return `${startDate ? start : ''} – ${endDate ? end : ''}`.trim();
  });
  protected readonly intervals = [
    { identifier: ReportInterval.Daily, name: this.text(ShellTK.ReportIncrementDaysLabel) },
    { identifier: ReportInterval.Weekly, name: this.text(ShellTK.ReportIncrementWeeksLabel) },
    { identifier: ReportInterval.Monthly, name: this.text(ShellTK.ReportIncrementMonthsLabel) },
  ];
  protected readonly presets = computed(() => {
    const { startDate, endDate, presetRanges } = this.filters.dates();
    const isOffered = startDate && endDate && presetRanges;
    return isOffered ? createDatePresets(this.filters.interval(), new Date()) : [];
  });

  /** Without them the reports would count nothing. */
  protected readonly unread = computed(() => {
    const names = this.filters.unread().map(({ label }) => label);
    return names.length ? this.errors.createLoadError(names.join(', ')) : undefined;
  });
  private readonly tiles = viewChildren(ReportTile);
  /** Where several are out of reach, one message tells it for all. */
  protected readonly lost = computed(() => {
    // Two sources count together, configs that failed here and answers that failed in the tiles:
    // one of each makes two, and the shared message appears. A single one gives undefined and is
    // left to its own place.
    const failures = [
      ...this.reports().map(({ failure }) => failure),
      ...this.tiles().map(({ lost }) => lost()),
    ];
    const lost = failures.filter((failure) => this.errors.isOutOfReach(failure));
    return lost.length > 1 ? lost[0] : undefined;
  });
  protected readonly loadLost = () => {
    // Repeats only what was out of reach. A report that failed for another reason keeps its
    // failure, and tiles with an answer are not asked again.
    for (const { load, failure } of this.reports()) if (this.errors.isOutOfReach(failure)) load();
    for (const { lost, retry } of this.tiles()) if (lost()) retry();
  };
  protected readonly readAgain = () => this.filters.readAgain();

  private readonly days = viewChildren(KnDate);
  /** On its way a date that is typed, or a wheel that is turned, may take the other end of the period along. */
  private edit?: { field: KnDate; found: Period };

  private readonly heights = inject(KeptHeights);
  private readonly controls = viewChild.required<ElementRef<Element>>('controls');
  /**
   * The key under which the height is kept. It holds the ids in their order, so that each
   * selection of reports remembers a height of its own.
   */
  private readonly placeName = computed(() => ['controls', ...this.ids()].join(' '));
  /** As much as they took last time: reports must not move when the one comes that offers them. */
  protected readonly room = computed(() =>
    this.filters.isComplete() ? undefined : this.heights.get(this.placeName()),
  );

  /** On the first visit nobody knows where the reports stand before one of them has answered. */
  protected readonly hasPlace = computed(
    () =>
      this.filters.isComplete() ||
      this.room() !== undefined ||
      this.reports().some(({ config, failure }) => config || failure),
  );

  constructor() {
    const height = new ResizeObserver(([{ borderBoxSize }]) =>
      this.heights.learn(this.placeName(), borderBoxSize[0].blockSize),
    );
    // The required view child can't be read before the view exists, hence the wait for the first
    // render.
    afterNextRender(() => height.observe(this.controls().nativeElement));
    inject(DestroyRef).onDestroy(() => height.disconnect());
    // Focus on a date field ends the remembered edit, so that the next change starts from the
    // period as it is then.
    effect(() => {
      if (this.days().some(({ focused }) => focused())) this.edit = undefined;
    });
  }

  ngOnInit(): void {
    // The entries must be there before the first `load`, since `update` only replaces entries and
    // adds none. It happens here because the inputs are not yet set in the constructor.
    this.reports.set(this.ids().map((id) => ({ id, load: () => void this.load(id) })));
    // `load` catches a failed request, so one missing report doesn't keep the filters from
    // becoming complete. Without ids this happens at once.
    void Promise.all(this.ids().map((id) => this.load(id))).then(() => this.filters.isComplete.set(true));
  }

  /** An emptied field shows the usual day, which may be the one that it had. */
  protected setDay(field: KnDate, name: 'start' | 'end', day?: string | null): void {
    // The period is noted at the first change in a field and kept for those that follow. While a
    // year is typed digit by digit, each step is thus written against the same starting period,
    // not against the one that the step before has shifted.
    if (this.edit?.field !== field) this.edit = { field, found: this.filters.period() };
    this.filters.write({ [name]: day ?? '' }, undefined, this.edit.found);
    // Written straight to the field, because a binding whose value hasn't changed would leave the
    // field empty.
    if (!day) field.value = this.filters.usual[name];
  }

  /** Not without what is on its way, as far as it comes. */
  protected async print(): Promise<void> {
    this.isPrinting.set(true);
    // The wait has a limit, so a report that never answers can delay printing but not prevent it.
    await waitAtMost(printPatience, this.rest());
    // Safari draws the page as it was when it was asked to print.
    await Promise.all(this.tiles().map(({ chart }) => chart()?.takePicture()));
    // Reset before the dialog opens, as `window.print` can hold up scripts until it is closed.
    this.isPrinting.set(false);
    window.print();
  }

  private async rest(): Promise<void> {
    // Stable includes the pending tasks that `load` registers, so configs on their way are waited
    // for as well.
    await this.application.whenStable();
    // What has just come may ask for more once it is drawn.
    for (let frame = 0; frame < 2; frame++) await new Promise(requestAnimationFrame);
    await this.application.whenStable();
  }

  protected explain(failure: unknown, name?: string): string {
    return this.errors.explainDelay(failure) ?? this.message(ShellTK.ReportNotFound, { name });
  }

  private async load(id: string): Promise<void> {
    // Keeps the application from counting as stable until `end` is called, which `rest` relies on
    // before printing. It ends only after the filters know the new config.
    const end = this.tasks.add();
    this.update(id);
    try {
      this.update(id, { config: await this.service.getConfig(id) });
    } catch (error) {
      console.warn(`Failed to load report with id ${id}`, error);
      this.update(id, { failure: error });
    }
    // Set anew after each load, in the order of the ids and not of the answers. Reports without a
    // config are left out.
    this.filters.configs.set(this.reports().flatMap(({ config }) => config ?? []));
    end();
  }

  /**
   * The outcome replaces the former one and isn't merged with it: called without one, as at the
   * start of `load`, it clears config and failure, and the entry is pending again. Only `id` and
   * `load` survive.
   */
  private update(id: string, outcome: Partial<ExpectedReport> = {}): void {
    this.reports.update((reports) =>
      reports.map((one) => (one.id === id ? { id, load: one.load, ...outcome } : one)),
    );
  }
}
