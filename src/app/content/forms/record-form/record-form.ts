import {
  Component,
  DestroyRef,
  ElementRef,
  Injector,
  OnInit,
  afterNextRender,
  inject,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { outputFromObservable, takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { StoredContext } from '@app/core/context/stored-context';
import { ShellTK } from '@app/core/dictionaries/shell';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { DialogsService } from '@app/core/dialogs-service';
import { EditedDataService } from '@app/core/edited-data/edited-data-service';
import { ErrorService } from '@app/core/errors/error-service';
import { FormSettings } from '@library/form-engine/form/form-settings';
import { KnFormSettings } from '@library/form-engine/form/kn-form-settings';
import { Form } from '@library/form-renderer/form/form';
import { FormSubmitEvent } from '@library/form-renderer/form/form-submit-event';
import { PrintForm, PrintFormConfig } from '@library/form-renderer/print-form/print-form';
import { PrintFormSelectStyleModal } from '@library/form-renderer/print-form/print-style-modal';
import { isDeviceFull } from '@library/foundation/device/device-full';
import { DeviceService } from '@library/foundation/device/device-service';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Icon } from '@library/kit/icon/icon';
import { Message } from '@library/kit/message/message';
import { ModalService } from '@library/kit/modal/modal.service';
import { ToastService } from '@library/kit/toast/toast.service';
import { TranslatePipe } from '@ngx-translate/core';
import { FormData, ensureKnRequestError } from '@sdk';
import { filter, switchMap, take } from 'rxjs';
import { OpenForms } from '../../queue/open-forms';
import { FormSaveOutcome, FormSaveResult } from '../../records/form-save-result';
import { ConflictModal } from '../conflict-modal/conflict-modal';
import { RecordLife } from '../record-life/record-life';

/**
 * The form of the record whose `RecordLife` the screen provides: it tells the user how a save went, and asks before
 * answers get lost.
 */
@Component({
  selector: 'kv-record-form',
  imports: [Form, Icon, Message, PrintForm, TranslatePipe],
  templateUrl: './record-form.html',
  styleUrl: './record-form.css',
  providers: [KnFormSettings, { provide: FormSettings, useExisting: KnFormSettings }],
  host: { class: 'kn-fills' },
})
export class RecordForm implements OnInit {
  protected readonly life = inject(RecordLife);
  /** Whether leaving would lose something. */
  readonly edited = outputFromObservable(this.life.unsaved);
  /** The user goes on with what was stored. */
  readonly kept = output<void>();
  /** The user has done with it. */
  readonly closed = output<void>();

  private readonly settings = inject(FormSettings);
  private readonly context = inject(StoredContext);
  private readonly errors = inject(ErrorService);
  private readonly dialogs = inject(DialogsService);
  private readonly editedData = inject(EditedDataService);
  private readonly modals = inject(ModalService);
  private readonly toasts = inject(ToastService);
  private readonly text = injectText();
  private readonly form = viewChild(Form);
  private readonly element: HTMLElement = inject(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly destroyRef = inject(DestroyRef);

  protected readonly keys = { ...CommonTK, ...ShellTK };
  /** Said before somebody reads through a form that he can't send. */
  protected readonly forbidden = this.text(ShellTK.ErrorRequestForbidden);
  /** The native application can't print. */
  protected readonly isInBrowser = !inject(DeviceService).isNative();
  protected readonly printed = signal<PrintFormConfig | undefined>(undefined);
  protected readonly config = {
    optionalCancelButtonLabel: this.text(SharedTermsTK.ActionCancel),
    optionalSubmitButtonLabel: this.text(SharedTermsTK.ActionSubmit),
  };

  private isBusy = false;

  constructor() {
    this.destroyRef.onDestroy(() => this.toasts.forget(this));
    // What is typed in a dialog of the form would be in neither record.
    const isUncovered = toObservable(this.modals.coversPage).pipe(filter((isCovered) => !isCovered));
    this.life.overtaken
      .pipe(
        switchMap(() => isUncovered.pipe(take(1))),
        // A save asks by itself.
        filter(() => !this.isBusy),
        takeUntilDestroyed(),
      )
      .subscribe(() => void this.attempt(() => this.resolveConflict()));
  }

  ngOnInit(): void {
    this.settings.uploader = this.life.uploader;
    this.destroyRef.onDestroy(OpenForms.register(this.life.record()!.id!));
    this.showActiveSection();
  }

  /** In the manner that the user chooses; what was typed is printed too. */
  protected async print(): Promise<void> {
    const summary = await this.modals.openFit(PrintFormSelectStyleModal);
    if (summary === undefined || this.destroyRef.destroyed) return;
    this.printed.set({
      definition: this.life.definition()!,
      data: structuredClone(this.life.record()!),
      // The application's own may be made for dark grounds.
      logoUrl: this.context.project?.logo?.url,
      uploader: this.settings.uploader,
      summary,
    });
  }

  protected endPrinting(): void {
    this.printed.set(undefined);
  }

  protected async save({ data, done, cancel }: FormSubmitEvent): Promise<void> {
    if (this.isBusy) return;
    this.isBusy = true;
    const pressed = document.activeElement;
    // From then on nobody needs to be asked: the session may turn out to have expired.
    const stored = Promise.withResolvers<void>();
    const save = this.attempt(async () => {
      if (!this.life.maySave(data))
        return this.toasts.info(this.errors.unauthorizedRequestErrorMessage, { about: this });
      const saving = this.life.save(data, stored.resolve).finally(stored.resolve);
      await this.conclude(await saving.catch((error: unknown) => this.fail(error)), done, pressed);
    });
    await this.editedData.followSave(save, Promise.race([save, stored.promise]));
    this.isBusy = false;
    cancel();
  }

  protected async cancel(): Promise<void> {
    if (this.life.isUnsaved && !(await this.dialogs.confirmLeaveWithoutSaving())) return;
    this.life.giveUp();
    this.close();
  }

  private async conclude(
    { result, data: saved, refusal }: FormSaveOutcome,
    done: FormSubmitEvent['done'],
    pressed: Element | null,
  ): Promise<void> {
    if (result === FormSaveResult.Conflict) return this.resolveConflict();
    // It stays on the screen to be corrected, and in the queue in case the user gives up.
    if (refusal)
      return this.toasts.error(`${this.errors.createSaveError(this.name).message}: ${refusal.message}`, {
        about: this,
      });

    // The user may have left meanwhile, and still wants to know.
    this.tellStored(saved);
    if (this.destroyRef.destroyed) return;
    const { activeSection } = this.life;
    done(saved);
    if (!saved || !this.life.goOn(saved)) return this.close();
    if (this.life.activeSection === activeSection) this.returnTo(pressed);
    else this.showActiveSection();
    this.kept.emit();
  }

  /** The user decides whose answers stay. */
  private async resolveConflict(): Promise<void> {
    if (this.destroyRef.destroyed)
      return this.toasts.warning(this.text(ShellTK.ConflictModalTitle), { about: this });
    const kind = this.life.conflictKind;
    const answer = await this.modals.openMedium(ConflictModal, { kind }, { guard: true });
    if (!answer) return;
    await this.life.settle(answer);
    if (this.life.hasConflict) return this.resolveConflict();
    if (answer === 'Save' || (answer === 'Discard' && kind === 'gone')) this.close();
  }

  private tellStored(saved?: FormData): void {
    if (this.life.isQueued)
      this.toasts.success(this.text(VeldraTK.OfflineFormFeedbackStoreSuccess), { about: this });
    else if (saved) this.toasts.success(this.text(ShellTK.FormFeedbackSaved), { about: this });
    else this.toasts.warning(this.text(ShellTK.FormFeedbackQueued), { about: this, duration: 10_000 });
  }

  private showActiveSection(): void {
    if (!this.life.isUnderWay) return;
    afterNextRender(() => this.form()?.showActiveSection(), { injector: this.injector });
  }

  /** The form has been drawn anew: the user finds the button where the hand still is. */
  private returnTo(pressed: Element | null): void {
    const enter = () => {
      if (document.activeElement !== document.body) return;
      const all = [...this.element.querySelectorAll<HTMLElement>('kn-workflow button')];
      const buttons = all.filter((button) => button.checkVisibility());
      // The bar that floats has a place of its own at the end of the form, and is one button on a phone.
      const same = buttons.find(({ textContent }) => textContent === pressed?.textContent);
      (same ?? (buttons.length === 1 ? buttons[0] : null))?.focus({ preventScroll: true });
    };
    afterNextRender(enter, { injector: this.injector });
  }

  private close(): void {
    if (!this.destroyRef.destroyed) this.closed.emit();
  }

  /** As the user knows the form. */
  private get name(): string {
    return this.life.definition()?.label ?? 'form';
  }

  private fail(error: unknown): never {
    throw this.errors.createSaveError(this.name, error);
  }

  private async attempt(work: () => Promise<void>): Promise<void> {
    try {
      await work();
    } catch (error) {
      // What a conflict leaves behind is stored, too.
      const told = isDeviceFull(error) ? this.errors.createSaveError(this.name, error) : error;
      this.toasts.error(ensureKnRequestError(told, 'Form').message, { about: this });
    }
  }
}
