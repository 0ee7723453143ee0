import { DestroyRef, Directive, inject, input, signal } from '@angular/core';
import { DataType, HierarchyUnitFormData } from '@sdk';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { UnitReference } from '@library/foundation/hierarchy/hierarchy-functions';
import { ModalService } from '@library/kit/modal/modal.service';
import { isFocusQuiet } from '@library/kit/modal/quiet-focus';
import { LabelledInput } from '../labelled-input';
import { HierarchyUnitPicker, HierarchyUnitPickerData } from './hierarchy-unit-picker/hierarchy-unit-picker';

/** What the inputs have in common whose units are chosen in the picker. */
@Directive()
export abstract class HierarchyInput<Value> extends LabelledInput<Value> {
  /** One chooses below it. */
  readonly ceiling = input<UnitReference>('root');
  /** Where the choice begins: a value that names units in any shape. */
  readonly preselected = input<unknown>();
  readonly unselectableUnits = input<UnitReference[]>();

  /** While the picker is open. */
  readonly focused = signal(false);
  protected readonly keys = SharedTermsTK;
  protected readonly unit = { type: DataType.HierarchyUnit };

  private readonly modals = inject(ModalService);
  private readonly destroyRef = inject(DestroyRef);

  /** `choose` receives the unit, or nothing when the user cleared the choice. */
  protected async openPicker(
    data: HierarchyUnitPickerData,
    choose: (unit?: HierarchyUnitFormData) => void,
  ): Promise<void> {
    if (this.disabled || this.focused() || isFocusQuiet()) return;
    this.focused.set(true);
    const [label, ceiling, preselected] = [this.label(), this.ceiling(), this.preselected()];
    await this.modals.openLarge(
      HierarchyUnitPicker,
      { label, ceiling, preselected, ...data },
      { update: choose },
      [],
      this.injector,
    );
    if (!this.destroyRef.destroyed) this.focused.set(false);
  }

  protected write(value: Value | undefined): void {
    this.control.markAsDirty();
    this.control.markAsTouched();
    this.control.setValue(value);
  }
}
