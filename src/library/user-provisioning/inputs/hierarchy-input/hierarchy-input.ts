/*
 * Loads the units whose identifiers the control holds and shows the list once they are there. A
 * failed load is logged and kept in a signal, through which another attempt can be started. A
 * successful one fills the list first and then sets the ready flag. Locked units are neither
 * requested nor passed on to be shown.
 */
import { Component, DestroyRef, inject, input, signal, OnInit } from '@angular/core';
import { provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { askAgain } from '@library/foundation/device/ask-again';
import { HierarchyFunctions, UnitReference } from '@library/foundation/hierarchy/hierarchy-functions';
import { HierarchyUnitLoader } from '@library/foundation/hierarchy/hierarchy-unit-loader';
import { HierarchyList } from '@library/inputs/hierarchy/hierarchy-list/hierarchy-list';
import { HierarchyUnitFormData } from '@sdk';
import { PartialList } from '../partial-list';

/** The units of a user; nothing while they load. */
@Component({
  selector: 'kn-hierarchy-input',
  imports: [HierarchyList],
  template: `
    @if (isReady()) {
      <kn-hierarchy-list [control]="shown" [label]="label()" [unselectableUnits]="lockedUnits()" />
    }
  `,
  providers: [provideValueAccessor(() => HierarchyInput)],
})
export class HierarchyInput extends PartialList<HierarchyUnitFormData> implements OnInit {
  readonly lockedUnits = input<UnitReference[]>([]);

  private readonly loader = inject(HierarchyUnitLoader);
  private readonly destroyRef = inject(DestroyRef);
  protected readonly isReady = signal(false);
  private readonly failure = signal<unknown>(undefined);

  constructor() {
    super();
    askAgain(this.failure, () => this.start());
  }

  /**
   * The constructor would be too early for the first load, because inputs still have their
   * defaults there.
   */
  ngOnInit(): void {
    this.start();
  }

  protected override nameOf({ id }: HierarchyUnitFormData): string {
    return id;
  }

  private start(): void {
    // Clears the earlier failure, so that it does not outlast the new attempt.
    this.failure.set(undefined);
    this.load().catch((error) => {
      console.warn('HierarchyInput: the units did not load', error);
      this.failure.set(error);
    });
  }

  private async load(): Promise<void> {
    const locked = this.lockedUnits().map(HierarchyFunctions.getId);
    // With ['locked', 'gone', 'quay'] and locked as a locked unit, gone and quay are requested. A
    // null value counts as an empty list.
    const ids = (this.control.value ?? []).filter((id) => !locked.includes(id));
    // Without identifiers no request is made, but the empty list still becomes ready.
    const units = ids.length ? await this.loader.getUnits(ids) : [];
    // The component may have been destroyed during the request; its state is then left alone.
    if (this.destroyRef.destroyed) return;
    this.show(units.map(HierarchyFunctions.toFormData));
    this.isReady.set(true);
  }
}
