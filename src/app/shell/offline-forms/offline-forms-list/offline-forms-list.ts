import { PercentPipe } from '@angular/common';
import { Component, computed, inject, signal } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { OfflineFormStatus } from '@app/content/queue/offline-form-info';
import { QueuedForm } from '@app/content/queue/queue-database';
import { ShellTK } from '@app/core/dictionaries/shell';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { Authentication } from '@app/core/session/auth-service';
import { DataDisplayService } from '@library/data/display/data-display-service';
import { instantToWallClock } from '@library/foundation/dates/zones';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { DropMenu, DropMenuOption } from '@library/kit/drop-menu/drop-menu';
import { Icon } from '@library/kit/icon/icon';
import { Message } from '@library/kit/message/message';
import { ModalService } from '@library/kit/modal/modal.service';
import { Panel } from '@library/kit/panel/panel';
import { Skeleton } from '@library/kit/skeleton/skeleton';
import { ToastService } from '@library/kit/toast/toast.service';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { DATE_TIME_DATA_FORMAT, DataType, formatWallClock } from '@sdk';
import { StoredForms } from '../stored-forms';

interface Action extends DropMenuOption<QueuedForm> {
  predicate: (form: QueuedForm) => boolean;
  run: (forms: readonly QueuedForm[]) => unknown;
  /** Also offered for a selection, where it applies to all of it. */
  isForMany?: boolean;
}

/** The submissions that wait on the device, and the only way from there to the platform. */
@Component({
  selector: 'kv-offline-forms-list',
  imports: [DropMenu, Icon, Message, Panel, PercentPipe, Skeleton, TranslatePipe],
  templateUrl: './offline-forms-list.html',
  styleUrl: './offline-forms-list.css',
  providers: [StoredForms],
})
export class OfflineFormsList {
  protected readonly stored = inject(StoredForms);
  private readonly auth = inject(Authentication);
  private readonly display = inject(DataDisplayService);
  private readonly modals = inject(ModalService);
  private readonly toasts = inject(ToastService);
  private readonly translate = inject(TranslateService);
  private readonly router = inject(Router);
  private readonly route = inject(ActivatedRoute);

  protected readonly commonTK = CommonTK;
  protected readonly sharedTK = SharedTermsTK;
  protected readonly veldraTK = VeldraTK;

  /** What does not change while a row is shown. */
  protected readonly rows = computed(() =>
    this.stored.forms()?.map((form) => ({
      form,
      storedAt: this.display.displayAsString(toWallClockText(form.storedAt), { type: DataType.DateTime }),
      size: this.display.displayAsString(form.size, { type: DataType.Number, format: 'bytes' }),
    })),
  );
  private readonly selectedIds = signal<ReadonlySet<string>>(new Set());
  protected readonly selected = computed(
    () => this.stored.forms()?.filter(({ id }) => this.selectedIds().has(id)) ?? [],
  );

  protected readonly actions: Action[] = [
    {
      label: this.text(SharedTermsTK.ActionUpload),
      icon: 'upload',
      predicate: (form) => this.stored.canUpload(form),
      run: (forms) => this.upload(forms),
      isForMany: true,
    },
    {
      label: `${this.text(SharedTermsTK.ActionView)} / ${this.text(SharedTermsTK.ActionEdit)}`,
      icon: 'edit',
      predicate: (form) => this.stored.canOpen(form) && !isConflicted(form),
      run: ([form]) => this.open(form),
    },
    {
      label: this.text(SharedTermsTK.ActionView),
      icon: 'view',
      predicate: (form) => this.stored.canOpen(form) && isConflicted(form),
      run: ([form]) => this.open(form),
    },
    {
      label: this.text(SharedTermsTK.ActionDelete),
      icon: 'delete',
      predicate: (form) => this.stored.canDelete(form),
      run: (forms) => this.delete(forms),
      isForMany: true,
    },
    {
      label: this.text(SharedTermsTK.ActionCancel),
      icon: 'close',
      predicate: (form) => this.stored.canCancel(form),
      run: ([form]) => this.stored.cancel(form),
    },
  ];
  protected readonly selectionActions = computed(() =>
    this.actions.filter(({ isForMany, predicate }) => isForMany && this.selected().every(predicate)),
  );

  constructor() {
    void this.stored.load();
  }

  protected isSelected({ id }: QueuedForm): boolean {
    return this.selectedIds().has(id);
  }

  protected select(forms: readonly QueuedForm[], isSelected: boolean): void {
    this.selectedIds.update((ids) => {
      const next = new Set(ids);
      for (const { id } of forms)
        if (isSelected) next.add(id);
        else next.delete(id);
      return next;
    });
  }

  protected open({ id }: QueuedForm): void {
    void this.router.navigate([id], { relativeTo: this.route });
  }

  private async upload(forms: readonly QueuedForm[]): Promise<void> {
    const problems = await this.stored.upload(forms);
    // What is still selected can be tried again.
    this.select(
      forms.filter((form) => this.stored.getState(form) === 'completed'),
      false,
    );
    if (!this.auth.isAuthenticated) return this.toasts.warning(this.text(ShellTK.FormFeedbackQueued));
    for (const problem of problems) await this.modals.openAlert(problem);
  }

  private async delete(forms: readonly QueuedForm[]): Promise<void> {
    if (!(await this.modals.openConfirm({ isDestructive: true }))) return;
    await this.stored.delete(forms);
    this.selectedIds.set(new Set());
  }

  private text(key: string): string {
    return this.translate.instant(key) as string;
  }
}

const isConflicted = ({ status }: QueuedForm) => status === OfflineFormStatus.Conflicted;

const toWallClockText = (date: Date) => formatWallClock(instantToWallClock(date), DATE_TIME_DATA_FORMAT);
