import {
  Component,
  booleanAttribute,
  computed,
  effect,
  inject,
  input,
  output,
  runInInjectionContext,
  signal,
  untracked,
  viewChildren,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import {
  ErrorType,
  HierarchyUnitExtended,
  HierarchyUnitFormData,
  KnError,
  ensureKnError,
  isAbortError,
} from '@sdk';
import { KnControlValueAccessor, provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { HierarchyFunctions, UnitReference } from '@library/foundation/hierarchy/hierarchy-functions';
import { HierarchyUnitLoader } from '@library/foundation/hierarchy/hierarchy-unit-loader';
import { LatestTask } from '@library/foundation/latest-task';
import { DataSearch } from '@library/data/data-search';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { Message } from '@library/kit/message/message';
import { Skeleton } from '@library/kit/skeleton/skeleton';
import { Autocomplete } from '../../autocomplete/autocomplete';
import { HierarchyUnitCache } from '../hierarchy-unit-cache';
import { HierarchyUnitInputController } from '../hierarchy-unit-input-controller';

type Units = readonly HierarchyUnitExtended[];

let count = 0;

/** Leads down the hierarchy to one unit, level by level, or finds it by its name. */
@Component({
  selector: 'kn-hierarchy-unit-selector',
  imports: [Autocomplete, Message, Skeleton, TranslatePipe],
  templateUrl: './hierarchy-unit-selector.html',
  styleUrl: './hierarchy-unit-selector.css',
  providers: [HierarchyUnitCache, provideValueAccessor(() => HierarchyUnitSelector)],
  // A dialog that holds nothing else has its name.
  host: { '[attr.role]': "label() ? 'group' : null", '[attr.aria-labelledby]': 'label() ? labelId : null' },
})
export class HierarchyUnitSelector extends KnControlValueAccessor<HierarchyUnitFormData> {
  readonly label = input<string>();
  readonly showSearch = input(true);
  /** The search takes the focus. */
  readonly autofocus = input(false, { transform: booleanAttribute });
  /** There is no value before the way has ended at a unit without children. */
  readonly selectLeavesOnly = input(false);
  /** One chooses below it. */
  readonly ceiling = input<UnitReference>();

  override readonly valueChange = output<HierarchyUnitFormData | undefined>();
  readonly inProgress = output<boolean>();

  protected readonly labelId = `kn-hierarchy-unit-selector-${count++}`;
  protected readonly heading = 'Select a Unit';
  protected readonly commonTK = CommonTK;
  protected readonly controller = new HierarchyUnitInputController();
  protected readonly initialized = signal(false);
  protected readonly units = new DataSearch((text) =>
    this.loader.search({ q: text, ceiling: this.ceilingId() }),
  );
  protected readonly result = signal<HierarchyUnitExtended | null>(null);
  protected readonly error = signal<unknown>(undefined);
  protected readonly pathOf = ({ path }: HierarchyUnitExtended) => HierarchyFunctions.pathToDisplay(path);

  private readonly cache = inject(HierarchyUnitCache);
  private readonly loader = inject(HierarchyUnitLoader);
  private readonly text = injectText();
  private readonly opening = new LatestTask();
  private readonly searches = new Map<string, DataSearch<HierarchyUnitExtended>>();

  private readonly ceilingId = computed(() => HierarchyFunctions.getCeilingId(this.ceiling()));
  private readonly valueId = computed(() => HierarchyFunctions.getId(this.value));
  /** Any other value than this one comes from outside. */
  private knownId: string | null = null;
  /** The unit of the value is gone, or lies elsewhere: the value stays until another is chosen. */
  private readonly isLost = signal(false);
  /** Another unit was found, and the way to it is not known yet. */
  private readonly isOnTheWay = computed(() => {
    const found = this.result();
    return !!found && found.id !== this.controller.getSelected()?.id;
  });
  /** Whether the value doesn't count. */
  readonly isOutOfReach = computed(() => this.isLost() || this.isOnTheWay());

  private readonly fields = viewChildren(Autocomplete);

  /** Only for what has failed: half a choice stays. */
  private askAgain = () => this.start();
  protected readonly retry = () => this.askAgain();

  constructor() {
    super();
    effect(() => {
      this.ceilingId();
      untracked(() => this.start());
    });
    // A text that was typed and not picked holds up whoever asks for the value.
    effect(() => this.fields().forEach(({ control }) => (control.owner = this.control)));
    effect(() => {
      const id = this.valueId();
      if (this.initialized() && id !== this.knownId) untracked(() => this.show(id));
    });
  }

  get leafSelected(): boolean {
    return this.controller.leafSelected;
  }

  protected select(levelId: string, unit: unknown): void {
    this.opening.cancel();
    this.inProgress.emit(false);
    this.result.set(null);
    if (unit) this.controller.append(unit as HierarchyUnitExtended);
    else this.controller.clearSelection(levelId);
    this.write();
  }

  protected changeSearchValue(unit: unknown): void {
    const isGivenUp = !unit && this.isOnTheWay();
    this.result.set((unit as HierarchyUnitExtended | undefined) ?? null);
    if (isGivenUp) this.show(this.valueId());
    if (!unit) return;
    this.control.markAsDirty();
    void this.open(async (signal) => {
      await this.lead(HierarchyFunctions.getId(unit as HierarchyUnitExtended), signal);
      this.write();
    });
  }

  /** Finds the units of one level. */
  protected searchOf(levelId: string): DataSearch<HierarchyUnitExtended> {
    const create = () => new DataSearch((text) => this.findChildren(levelId, text));
    // The template asks for it.
    const search =
      this.searches.get(levelId) ?? untracked(() => runInInjectionContext(this.injector, create));
    this.searches.set(levelId, search);
    return search;
  }

  private async findChildren(levelId: string, text: string): Promise<Units | undefined> {
    this.error.set(undefined);
    try {
      return await this.loader.getChildren(levelId, text);
    } catch (error) {
      this.askAgain = () => void this.searchOf(levelId).search(text);
      this.error.set(error);
      return undefined;
    }
  }

  private start(): void {
    this.knownId = this.valueId();
    void this.open(async (signal) => {
      await this.begin(signal);
      await this.lead(this.valueId(), signal);
    });
  }

  private show(id: string | null): void {
    void this.open((signal) => this.lead(id, signal));
  }

  /** Leads to where the choice begins. */
  private async begin(signal: AbortSignal): Promise<void> {
    const root = await this.cache.getUnit('root');
    if (!root) throw new KnError(this.text(CommonTK.SelectSelectableUnitMessage));
    const ceilingId = this.ceilingId();
    const wayToCeiling = ceilingId ? await this.findWay(ceilingId) : [];
    if (ceilingId && !wayToCeiling.length) throw this.tellOfMissingUnit();
    signal.throwIfAborted();
    this.controller.append(root, ...wayToCeiling);
    this.controller.disable(ceilingId);
  }

  /** On to a unit. Who is only shown it has chosen nothing. */
  private async lead(id: string | null, signal: AbortSignal): Promise<void> {
    this.knownId = id;
    // The start may have failed.
    if (!this.controller.inputs().length) await this.begin(signal);
    const way = id ? await this.findWay(id) : [];
    signal.throwIfAborted();
    const isInReach = this.controller.isInReach(way);
    this.isLost.set(!!id && !isInReach);
    if (isInReach) this.controller.append(...way);
    else this.controller.reset();
    if (id && !way.length) throw this.tellOfMissingUnit();
  }

  private tellOfMissingUnit(): KnError {
    return new KnError(this.text(CommonTK.HierarchySelectorInvalidConfigurationMessage));
  }

  /** The units from below the root down to one of them; none where it is gone. */
  private async findWay(id: string): Promise<Units> {
    const unit = await this.cache.getUnit(id);
    if (!unit) return [];
    const ids = unit.path.slice(0, -1).map((step) => step.id);
    const ancestors = await this.cache.getUnits(ids);
    return [...ids.flatMap((id) => ancestors.find((ancestor) => ancestor.id === id) ?? []), unit];
  }

  /** What the user has chosen. */
  private write(): void {
    this.isLost.set(false);
    this.control.markAsDirty();
    const isMissing = this.selectLeavesOnly() && !this.leafSelected;
    const value = isMissing ? null : this.controller.getSelected();
    this.knownId = value?.id ?? null;
    this.control.setValue(value);
  }

  /** Only the latest way is followed to its end. */
  private async open(task: (signal: AbortSignal) => Promise<void>): Promise<void> {
    this.error.set(undefined);
    this.inProgress.emit(true);
    try {
      await this.opening.run(task);
    } catch (error) {
      if (isAbortError(error)) return;
      this.askAgain = () => void this.open(task);
      this.error.set(error);
    }
    this.initialized.set(true);
    this.inProgress.emit(false);
  }

  protected explain(error: unknown): string {
    const { type, name, message } = ensureKnError(error);
    // This is what a request without a network fails with, in words of the browser.
    const isUnreachable = name === 'TypeError';
    if (type === ErrorType.Forbidden) return this.text(SharedTermsTK.ErrorForbidden);
    if (message && !isUnreachable) return message;
    return this.text(CommonTK.HierarchySelectorLoadErrorMessage);
  }
}
