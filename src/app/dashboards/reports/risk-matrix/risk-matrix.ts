/*
 * Shows two maps of risk counts, before and after mitigation, above a list of the risks, all
 * narrowed by the same filters. On start it loads the form, builds the filters from it and then
 * marks them complete. That releases the request parameters, from which both the three requests
 * for the maps and the source of the list follow. Any later change of the filters or of the level
 * runs through the same signals again.
 */
import { Component, OnInit, computed, inject, input, resource, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Guard, ensureKnRequestError, isArrayOfType, isDictionary, isNumber } from '@sdk';
import { FormDefinitions } from '@app/content/forms/form-definitions';
import { ShellTK } from '@app/core/dictionaries/shell';
import { formDataSegment } from '@app/core/route-segments';
import type { RuntimeDefinition } from '@library/data/runtime-definition';
import { TableAddress } from '@library/filters-tables/container/table-address';
import { FilterDisplay } from '@library/filters-tables/filters/filter-display/filter-display';
import { FilterInputs } from '@library/filters-tables/filters/filter-inputs/filter-inputs';
import { Table } from '@library/filters-tables/table/table';
import type { TableConfig } from '@library/filters-tables/table/table-config';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Drawer } from '@library/kit/drawer/drawer';
import { Icon } from '@library/kit/icon/icon';
import { Message } from '@library/kit/message/message';
import { Panel } from '@library/kit/panel/panel';
import { Skeleton } from '@library/kit/skeleton/skeleton';
import { ReportFilters } from '../report-page/report-filters';
import { ReportService } from '../report-service';
import { createMap } from './create-map';
import type { MatrixSettings } from './matrix-settings';
import { RiskEntries } from './risk-entries';
import { createRiskFilters } from './risk-filters';
import { RiskMatrixMap } from './risk-map';
import type { RiskCell, RiskEntry } from './risk-models';

/**
 * Lifts a check of one cell to a check of a whole grid, row by row. The lengths of the rows are
 * not compared.
 */
const isGridOf = (guard: Guard<unknown>) => (answer: unknown) =>
  isArrayOfType(answer, (row): row is unknown[] => isArrayOfType(row, guard));

/** The risks of a project, by how likely and how grave they are, with the list of them. */
@Component({
  selector: 'kv-risk-matrix',
  imports: [
    Drawer,
    FilterDisplay,
    FilterInputs,
    Icon,
    Message,
    Panel,
    RiskMatrixMap,
    Skeleton,
    Table,
    TranslatePipe,
  ],
  templateUrl: './risk-matrix.html',
  styleUrl: './risk-matrix.css',
  providers: [ReportFilters, TableAddress],
})
export class RiskMatrix implements OnInit {
  readonly title = input<string>();
  readonly settings = input.required<MatrixSettings>();

  protected readonly filters = inject(ReportFilters);
  private readonly reports = inject(ReportService);
  private readonly forms = inject(FormDefinitions);
  protected readonly keys = { ...CommonTK, ...SharedTermsTK, ...ShellTK };
  protected readonly showFilters = signal(false);

  /** Without it there are no maps, but still the list. */
  private readonly form = signal<RuntimeDefinition | undefined>(undefined);
  /**
   * Undefined until the filters are complete, which holds back the maps and the list alike. A
   * level from the settings is spread last, so it wins over a filter that is also named
   * `riskEnterprise`.
   */
  private readonly params = computed(() => {
    const params = this.filters.isComplete() ? this.filters.params() : undefined;
    const { level } = this.settings();
    return params && { ...params, ...(level && { riskEnterprise: level }) };
  });
  /**
   * Other parameters make a new source rather than changing the old one, so pages of different
   * filters never share one.
   */
  protected readonly source = computed(() => {
    const params = this.params();
    return params && new RiskEntries(this.reports, params);
  });
  /**
   * The resource stays idle while its parameters are undefined. New parameters abort requests that
   * still run, through the signal that is handed on.
   */
  private readonly answers = resource({
    params: () => this.params(),
    loader: async ({ params, abortSignal: signal }) => {
      // Options that are passed replace the default as a whole: with `{}` the request for the
      // configuration carries no filters, while both counts carry them.
      const ask = <Cell>(what: string, guard: Guard<unknown>, options: object = { params }) =>
        this.reports.get<Cell[][]>(['risk-report', what], { ...options, signal, isAnswer: isGridOf(guard) });
      // The three grids are asked for side by side and belong together: if one request fails, the
      // resource fails and no map is drawn from the rest.
      const [config, unmitigated, mitigated] = await Promise.all([
        ask<RiskCell>('config', isDictionary, {}),
        ask<number>('unmitigated-occurrences', isNumber),
        ask<number>('mitigated-occurrences', isNumber),
      ]);
      return { config, unmitigated, mitigated };
    },
  });
  protected readonly isLoading = this.answers.isLoading;
  protected readonly error = computed(() => {
    const error = this.answers.error();
    return error && ensureKnRequestError(error);
  });
  /**
   * `hasValue()` comes first because reading the value of a failed resource throws. A map that
   * cannot be made becomes an empty list, which `flat()` drops, so the template gets between none
   * and two maps.
   */
  protected readonly maps = computed(() => {
    const { config, unmitigated, mitigated } = (this.answers.hasValue() && this.answers.value()) || {};
    const form = this.form();
    return [
      createMap('Unmitigated', form, config, unmitigated) ?? [],
      createMap('Mitigated', form, config, mitigated) ?? [],
    ].flat();
  });

  /**
   * The third column depends on the settings: the hierarchy takes the place of the location, they
   * never stand together.
   */
  protected readonly tableConfig = computed((): TableConfig<RiskEntry> => {
    const { hasHierarchy, bucket } = this.settings();
    return {
      id: 'risk-matrix',
      pageSize: 100,
      row: { link: ({ id }) => ['/', formDataSegment, bucket, id] },
      columns: [
        { name: 'formNumber', label: 'Form Number' },
        { name: 'riskTitle', label: 'Risk Title' },
        hasHierarchy ? { name: 'hierarchy', label: 'Hierarchy' } : { name: 'location', label: 'Location' },
        { name: 'riskSource', label: 'Risk Source' },
        { name: 'riskOwner', label: 'Risk Owner' },
        { name: 'unmitigatedRiskRating', label: 'Unmitigated Rating' },
        { name: 'mitigatedRiskRating', label: 'Mitigated Rating' },
        { name: 'formState', label: 'State' },
      ],
    };
  });

  /**
   * Asks for the grids again, not for the form, which is loaded once in `start()`.
   */
  protected readonly retry = () => void this.answers.reload();

  /**
   * The required settings cannot be read before the inputs are bound, so the start waits for this
   * hook instead of the constructor.
   */
  ngOnInit(): void {
    void this.start();
  }

  private async start(): Promise<void> {
    try {
      this.form.set(await this.forms.get(this.settings().form));
    } catch (error) {
      console.warn(`Failed to load form ${this.settings().form}`, error);
    }
    // Reached after a failed form as well; the filters are then created without one, and the list
    // can still load.
    const customFilters = createRiskFilters(this.settings(), this.form());
    this.filters.configs.set([{ identifier: 'risk-matrix', chartType: 'table', customFilters }]);
    // Has to come last: it opens the gate in `params`, and the first requests should find the
    // filters already configured.
    this.filters.isComplete.set(true);
  }
}
