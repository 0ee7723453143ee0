import { Component, effect, inject, signal, untracked, viewChild } from '@angular/core';
import { ValidatorFn } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { HierarchyUnitFormData, isNotNull } from '@sdk';
import { KnControl } from '@library/controls/kn-control';
import { hasMouse } from '@library/foundation/device/has-mouse';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { HierarchyFunctions, UnitReference } from '@library/foundation/hierarchy/hierarchy-functions';
import { HierarchyUnitLoader } from '@library/foundation/hierarchy/hierarchy-unit-loader';
import { CloseButton } from '@library/kit/modal/close-button/close-button';
import { Modal } from '@library/kit/modal/modal';
import { Panel } from '@library/kit/panel/panel';
import { Progress } from '@library/kit/progress/progress';
import { ValidatorFunctions } from '@library/foundation/validators/validator-functions';
import { HierarchyPrefillController } from '../hierarchy-prefill-controller';
import { HierarchyUnitSelector } from '../hierarchy-unit-selector/hierarchy-unit-selector';

export interface HierarchyUnitPickerData {
  value?: HierarchyUnitFormData | null;
  label?: string;
  /** One chooses below it. */
  ceiling?: UnitReference;
  /** Where the choice begins without a value: the unit that sums up those that this names, in whatever shape. */
  preselected?: unknown;
  selectLeafsOnly?: boolean;
  unselectableUnits?: UnitReference[];
  /** The choice is one of these, or lies below one. */
  matchOrDescendantsUnits?: UnitReference[];
  /** True unless it is false. */
  isRequired?: boolean;
  readOnly?: boolean;
}

/** Lets the user choose one unit of the hierarchy, and reports it once it keeps the opener's rules. */
@Component({
  selector: 'kn-hierarchy-unit-picker',
  imports: [CloseButton, HierarchyUnitSelector, Panel, Progress, TranslatePipe],
  templateUrl: './hierarchy-unit-picker.html',
  styleUrl: '../../picker-modal.css',
  host: { class: 'kn-form-card' },
})
export class HierarchyUnitPicker extends Modal<
  HierarchyUnitPickerData,
  void,
  HierarchyUnitFormData | undefined
> {
  protected readonly keys = SharedTermsTK;
  protected readonly hasMouse = hasMouse();
  protected readonly inProgress = signal(true);
  /** What was found last is meant, also while the way to it still loads. */
  protected readonly isSaving = signal(false);

  private readonly loader = inject(HierarchyUnitLoader);
  private readonly text = injectText();
  private readonly selector = viewChild(HierarchyUnitSelector);

  protected readonly control = new KnControl(this.createRules(), null, null, this.data.value);

  constructor() {
    super();
    if (!this.data.value && isNotNull(this.data.preselected)) void this.preselect();
    effect(() => {
      if (this.isSaving() && !this.inProgress()) untracked(() => this.save());
    });
  }

  private save(): void {
    this.isSaving.set(false);
    // Some rules ask the selector, which was not there or not ready when the value came.
    this.control.updateValueAndValidity();
    if (this.control.invalid) this.control.setSubmitted();
    else this.report(this.control.value);
  }

  protected report(unit?: HierarchyUnitFormData | null): void {
    this.runtime.update(unit ?? undefined);
    this.runtime.close();
  }

  private async preselect(): Promise<void> {
    const unit = await new HierarchyPrefillController(this.loader, this.data.ceiling)
      .getUnit(this.data.preselected)
      .catch(() => null);
    // The user may have been quicker.
    if (unit && this.control.pristine) this.control.setValue(HierarchyFunctions.toFormData(unit));
  }

  /** Of several that fail, the last one speaks. */
  private createRules(): ValidatorFn[] {
    const { isRequired = true, selectLeafsOnly, unselectableUnits, matchOrDescendantsUnits } = this.data;
    const { custom, required } = ValidatorFunctions;
    const { getUnselectableUnitsValidator, getDescendantsValidator } = HierarchyFunctions;
    const rules: ValidatorFn[] = [];
    if (isRequired) rules.push(required(this.text(SharedTermsTK.ValidatorValueRequired)));
    if (selectLeafsOnly)
      rules.push(custom(() => this.selector()?.leafSelected, this.text(CommonTK.SelectLeafUnitMessage)));
    rules.push(
      custom(() => !this.selector()?.isOutOfReach(), this.text(CommonTK.SelectSelectableUnitMessage)),
    );
    if (unselectableUnits)
      rules.push(
        getUnselectableUnitsValidator(unselectableUnits, this.text(CommonTK.SelectSelectableUnitMessage)),
      );
    if (matchOrDescendantsUnits) {
      const descendants = matchOrDescendantsUnits
        .map((unit) => `'${HierarchyFunctions.getId(unit)}'`)
        .join(', ');
      const message = this.text(CommonTK.SelectDescendantUnitMessage, { descendants });
      rules.push(getDescendantsValidator(matchOrDescendantsUnits, true, message));
    }
    return rules;
  }
}
