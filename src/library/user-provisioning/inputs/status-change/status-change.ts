/*
 * Lets somebody reverse the stored status of a user and give a reason. A tick of the toggle runs
 * change, which may ask for confirmation, writes the new status and calls open to enable the
 * reason fields. From then on the reason controls feed handOn, which writes the final text to the
 * control of the form. Unticking goes the same way back and restores the stored status and reason.
 */
import { Component, OnInit, computed, inject, input } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { KnControl } from '@library/controls/kn-control';
import { DataDisplayService } from '@library/data/display/data-display-service';
import { DataDisplayListItem } from '@library/data/display/data-display-value';
import { DataDisplayList } from '@library/display/list/data-display-list';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { ValidatorFunctions } from '@library/foundation/validators/validator-functions';
import { Checkbox } from '@library/inputs/checkbox/checkbox';
import { Radio } from '@library/inputs/radio/radio';
import { Textarea } from '@library/inputs/textarea/textarea';
import { Message } from '@library/kit/message/message';
import { ModalService } from '@library/kit/modal/modal.service';
import { TranslatePipe } from '@ngx-translate/core';
import { DataType, UserInfo, UserStatus, getUserStatus } from '@sdk';
import { exhaustMap } from 'rxjs';
import { UserProvisioningTK } from '../../dictionary';
import { InactiveReason, inactiveReasonKeys } from '../../inactive-reason';

const silently = { emitEvent: false };

/** Makes a user active or inactive, and records why. */
@Component({
  selector: 'kn-status-change',
  imports: [Checkbox, DataDisplayList, Message, Radio, Textarea, TranslatePipe],
  templateUrl: './status-change.html',
  styles: `
    section {
      display: grid;
      gap: 1rem;
      margin-top: 0.5rem;
    }
  `,
})
export class StatusChange implements OnInit {
  readonly isActiveControl = input.required<KnControl<boolean>>();
  readonly lastActivationReasonControl = input.required<KnControl<string>>();
  /** As it is stored. */
  readonly user = input.required<UserInfo>();

  protected readonly toggle = new KnControl<boolean>(null, null, null, false);
  protected readonly otherReason = new KnControl<string>();
  /**
   * The check of the reason reads the other text as well, and handOn listens to this control
   * alone. The dependency is what brings a change of that text to both.
   */
  protected readonly reason = new KnControl<InactiveReason>(null, { deps: [this.otherReason] });

  private readonly display = inject(DataDisplayService);
  private readonly modals = inject(ModalService);
  private readonly text = injectText();

  protected readonly keys = UserProvisioningTK;
  protected readonly isActive = computed(() => getUserStatus(this.user()) === UserStatus.Active);
  protected readonly isInactive = computed(() => getUserStatus(this.user()) === UserStatus.Inactive);
  protected readonly reasons = Object.entries(inactiveReasonKeys).map(([id, key]) => ({
    id,
    name: this.text(key),
  }));
  protected readonly lastChange = computed(() => this.describeLastChange());

  /**
   * While one change still waits for its confirmation, exhaustMap ignores further ticks, so no
   * second dialog opens on top of the first.
   */
  constructor() {
    // A box tells twice that it was ticked, since its rules are checked again.
    const changes = this.toggle.valueChanges.pipe(exhaustMap((on) => this.change(!!on)));
    changes.pipe(takeUntilDestroyed()).subscribe();
    this.reason.valueChanges.pipe(takeUntilDestroyed()).subscribe(() => this.handOn());
  }

  ngOnInit(): void {
    const message = () => this.text(this.keys.UserDetailsValidatorProvideReason);
    // Set here and not in the constructor, because the check reads a required input, which throws
    // until it is bound. The message is looked up at each failing check.
    this.reason.setValidators(({ value }) => (this.isSufficient(value) ? null : { message: message() }));
    this.open(false);
  }

  protected get isOpen(): boolean {
    this.reason.revision();
    // Whether the reason is enabled is itself the mark of being open; the toggle may be ticked
    // already while the confirmation is pending.
    return this.reason.enabled;
  }

  protected get takesText(): boolean {
    this.reason.revision();
    // For an inactive user the text is the whole reason; otherwise it is needed only with the
    // choice Other.
    return this.isInactive() || this.reason.value === InactiveReason.Other;
  }

  private async change(on: boolean): Promise<void> {
    // A refusal comes before any control of the form was touched, so taking back the tick is
    // enough.
    if (on && !(await this.mayReactivate())) return this.toggle.setValue(false, silently);
    this.isActiveControl().markAsDirty();
    // For an active user a tick gives false and no tick gives true; for an inactive one a tick
    // gives true and no tick gives false.
    this.isActiveControl().setValue(on !== this.isActive());
    this.open(on);
  }

  private async mayReactivate(): Promise<boolean> {
    // Only a user who is not active and was permanently suspended needs the extra question;
    // everybody else passes without a dialog.
    if (this.isActive() || this.user().lastActivationReason !== InactiveReason.PermanentlySuspended)
      return true;
    const answer = await this.modals.openConfirm({
      title: this.text(this.keys.UserSuspendedPermanentlyReActivationDialogTitle),
      message: this.text(this.keys.UserSuspendedPermanentlyReActivationDialogMessage),
    });
    // Closing the dialog in any way other than confirming counts as no.
    return answer === true;
  }

  /** Whoever keeps the status keeps its reason, too. */
  private open(on: boolean): void {
    const stored = this.lastActivationReasonControl();
    // All three are emptied and switched without events, so handOn does not run while only some of
    // them have been changed.
    for (const control of [this.reason, this.otherReason, stored]) {
      control.setValue(null, silently);
      if (on) control.enable(silently);
      else control.disable(silently);
    }
    // Has to follow the loop, which has just emptied this control.
    if (!on) stored.setValue(this.user().lastActivationReason);
    this.reason.markAsTouched();
    // The steps of the loop were silent; this check reports the stored reason to its listeners
    // once everything is in place.
    stored.updateValueAndValidity();
  }

  private handOn(): void {
    const stored = this.lastActivationReasonControl();
    // While closed, the control holds the stored reason, which an emission of the reason control
    // must not overwrite.
    if (stored.disabled) return;
    const { value } = this.reason;
    const isOwnText = !!this.isActiveControl().value || value === InactiveReason.Other;
    // When a user is made inactive, a listed reason hands on its id, and Other with the text "on
    // leave" hands on "on leave". When a user is made active, the text is handed on, if there is
    // one. An invalid reason or an empty text becomes null.
    stored.setValue((this.reason.valid && (isOwnText ? this.otherReason.value : value)) || null);
  }

  /** Only who is made inactive needs to be told why. */
  private isSufficient(reason: unknown): boolean {
    // Looks at the new status, not the stored one, so activation passes without a reason.
    if (this.isActiveControl().value) return true;
    return (
      !!reason &&
      (reason !== InactiveReason.Other || !ValidatorFunctions.isEmpty(this.otherReason.value?.trim()))
    );
  }

  private describeLastChange(): DataDisplayListItem[] {
    const { lastActivationChangedAt, lastActivationChangedBy, lastActivationReason } = this.user();
    const distance = { type: DataType.OffsetDateTime, asDistanceFromNow: true };
    // A listed reason is found by its id and translated. A text of somebody's own has no entry
    // here and is shown as it was written.
    const reason = inactiveReasonKeys[lastActivationReason as InactiveReason];
    const items = [
      lastActivationChangedBy && {
        term: this.text(this.keys.UserLastActivationAtLabel),
        data: this.display.displayAsDataDisplayValue(lastActivationChangedAt, distance),
      },
      lastActivationChangedBy && {
        term: this.text(this.keys.UserLastActivationByLabel),
        data: lastActivationChangedBy,
      },
      lastActivationReason && {
        term: this.text(this.keys.UserLastActivationReason),
        data: reason ? this.text(reason) : lastActivationReason,
      },
    ];
    // Rows without data are falsy by now. Without the name of who made the change, both the time
    // and the name are left out.
    return items.filter((item) => !!item);
  }
}
