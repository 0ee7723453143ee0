/*
 * Shows the queued forms in a table and lets the user upload, open, delete or cancel them.
 * StoredForms knows the state of each form and does the work; this class turns it into columns,
 * actions and messages. The table reads its rows through a source, which is replaced by a new one
 * after a deletion, while forms that depart one by one are taken out of the table singly. Actions
 * receive row contexts from the table, and small helpers unwrap these to the forms before anything
 * is done with them.
 */
import { PercentPipe } from '@angular/common';
import { Component, DestroyRef, computed, inject, signal, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { QueuedForm } from '@app/content/queue/queue-database';
import { ShellTK } from '@app/core/dictionaries/shell';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { Authentication } from '@app/core/session/auth-service';
import { DataDisplayService } from '@library/data/display/data-display-service';
import { CellFor } from '@library/filters-tables/table/cells/cell-for';
import { Table } from '@library/filters-tables/table/table';
import {
  TableAction,
  TableActionMultiplicity,
  TableConfig,
  TableRowContext,
} from '@library/filters-tables/table/table-config';
import { instantToWallClock } from '@library/foundation/dates/zones';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Icon } from '@library/kit/icon/icon';
import { ModalService } from '@library/kit/modal/modal.service';
import { Panel } from '@library/kit/panel/panel';
import { ToastService } from '@library/kit/toast/toast.service';
import { TranslatePipe } from '@ngx-translate/core';
import { DATE_TIME_DATA_FORMAT, DataType, formatWallClock } from '@sdk';
import { findFirstAnswer } from '../first-answer';
import { StoredForms } from '../stored-forms';
import { OfflineFormsSource } from './offline-forms-source';

/** The submissions that wait on the device, and the only way from there to the platform. */
@Component({
  selector: 'kv-offline-forms-list',
  imports: [CellFor, Icon, Panel, PercentPipe, Table, TranslatePipe],
  templateUrl: './offline-forms-list.html',
  styleUrl: './offline-forms-list.css',
  providers: [StoredForms],
  host: { class: 'kn-fills' },
})
export class OfflineFormsList {
  /**
   * Provided by this component, so it is created together with the list and ends with it.
   */
  protected readonly stored = inject(StoredForms);
  private readonly auth = inject(Authentication);
  private readonly display = inject(DataDisplayService);
  private readonly modals = inject(ModalService);
  private readonly toasts = inject(ToastService);
  private readonly text = injectText();
  private readonly router = inject(Router);
  private readonly route = inject(ActivatedRoute);
  private readonly destroyRef = inject(DestroyRef);

  protected readonly sharedTK = SharedTermsTK;
  protected readonly veldraTK = VeldraTK;

  /**
   * Has no value until the view exists. It may be read in handlers, predicates and lazy
   * computations, but not while the fields or the constructor run.
   */
  private readonly table = viewChild.required<Table<QueuedForm>>(Table);
  protected readonly source = signal(new OfflineFormsSource(this.stored));
  /**
   * Built while the fields are initialised, and so are the actions in it: the services they use at
   * that point, such as text and stored, have to be declared further up.
   */
  protected readonly config: TableConfig<QueuedForm> = {
    id: 'offline-forms',
    pageSize: -1,
    selectable: true,
    columns: [
      { name: 'label', label: this.text(CommonTK.FormMetadataFieldDefinitionIdentifierLabel) },
      {
        name: 'storedAt',
        label: this.text(CommonTK.FormMetadataFieldCreatedAtLabel),
        value: (form) => this.tellTime(form),
      },
      { name: 'status', label: this.text(VeldraTK.OfflineFormsStatusLabel), value: ({ state }) => state },
      {
        name: 'size',
        label: this.text(VeldraTK.OfflineFormsSizeLabel),
        value: ({ size }) => this.display.displayAsString(size, { type: DataType.Number, format: 'bytes' }),
      },
      { name: 'sync', label: this.text(VeldraTK.OfflineFormsSyncLabel) },
    ],
    row: {
      label: (form) => this.nameOf(form),
    },
    actions: this.createActions(),
    // Ties a row to the id of its entry, so that it is recognised again when a new source delivers
    // other objects for the same forms.
    trackByFn: (_, { id }) => id,
  };
  /** The time comes first: it alone tells the reports of a morning apart. */
  protected readonly listConfig: TableConfig<QueuedForm> = {
    ...this.config,
    columns: this.config.columns.toSorted(
      (a, b) => Number(b.name === 'storedAt') - Number(a.name === 'storedAt'),
    ),
  };

  /** Those of a selection that can't go stay behind. Every selected row asks. */
  private readonly canUploadSelected = computed(() =>
    this.table()
      .select.selected()
      .some((form) => this.stored.canUpload(form)),
  );

  constructor() {
    // takeUntilDestroyed() without an argument needs an injection context, so this subscription
    // has to stay in the constructor.
    this.stored.departures.pipe(takeUntilDestroyed()).subscribe((id) => {
      this.table().removeItem(this.table().rows.findIndex(({ context }) => context.$implicit.id === id));
    });
  }

  /** Reports of one minute look like twins otherwise: the platform gives them a number only when they arrive. */
  protected tellFirstAnswer(form: QueuedForm): string | undefined {
    // Wrapped in an arrow function, as the bare method would lose its 'this' when it is called
    // from outside.
    return findFirstAnswer(form, (value, info) => this.display.displayAsString(value, info));
  }

  private nameOf(form: QueuedForm): string {
    // Parts without a text are left out, so no stray comma remains: "Note, 9:05, Plank" becomes
    // "Note, 9:05" when nothing was answered. The name serves as the label of the row and in the
    // warning about a late deletion.
    return [form.form.label, this.tellTime(form), this.tellFirstAnswer(form)].filter(Boolean).join(', ');
  }

  private tellTime({ storedAt }: QueuedForm): string | undefined {
    // storedAt is an instant, whereas the display is given a date and time as wall-clock text,
    // hence the conversion first.
    return this.display.displayAsString(toWallClockText(storedAt), { type: DataType.DateTime });
  }

  protected selectAll(isTicked: boolean): void {
    const { select } = this.table();
    if (isTicked) select.selectAll();
    else select.deselectAll();
  }

  /**
   * Builds the row actions. The helpers below let each entry speak of forms alone: they wrap tests
   * and handlers that take forms into ones that take the row contexts of the table.
   */
  private createActions(): TableAction<QueuedForm>[] {
    const { stored } = this;
    const when = (test: (form: QueuedForm) => boolean) => (row: TableRowContext<QueuedForm>) =>
      test(row.$implicit);
    // Decides between the two entries that open a form: a conflicted one gets "View", any other
    // "View / Edit". The two conditions exclude each other, so a row never shows both.
    const isConflicted = (form: QueuedForm) => stored.getState(form) === 'conflict';
    const forMany = (run: (forms: QueuedForm[]) => unknown) => (rows: Rows) => run(formsOf(rows));
    // Gives back two properties to be spread into an action, so that the multiplicity can't be
    // forgotten where the handler takes just one form.
    const forOne = (run: (form: QueuedForm) => unknown) => ({
      multiplicity: TableActionMultiplicity.Single,
      // Taking the first is enough, because a single action is meant for one row.
      action: (rows: Rows) => run(formsOf(rows)[0]),
    });
    return [
      {
        label: this.text(SharedTermsTK.ActionUpload),
        icon: 'upload',
        // A selected row answers for the whole selection, any other for itself. With one form that
        // can go and one that can't, both rows offer the upload; once the first is deselected, the
        // second no longer does.
        predicate: ({ $implicit: form, selected }) =>
          selected ? this.canUploadSelected() : stored.canUpload(form),
        // Nothing waits for it: others can be sent meanwhile.
        action: forMany((forms) => void this.upload(forms)),
      },
      {
        label: `${this.text(SharedTermsTK.ActionView)} / ${this.text(SharedTermsTK.ActionEdit)}`,
        icon: 'edit',
        predicate: when((form) => stored.canOpen(form) && !isConflicted(form)),
        ...forOne((form) => this.open(form)),
      },
      {
        label: this.text(SharedTermsTK.ActionView),
        icon: 'view',
        predicate: when((form) => stored.canOpen(form) && isConflicted(form)),
        ...forOne((form) => this.open(form)),
      },
      {
        label: this.text(SharedTermsTK.ActionDelete),
        icon: 'delete',
        predicate: when((form) => stored.canDelete(form)),
        action: forMany((forms) => this.delete(forms)),
      },
      {
        label: this.text(SharedTermsTK.ActionCancel),
        icon: 'close',
        predicate: when((form) => stored.canCancel(form)),
        ...forOne((form) => stored.cancel(form)),
      },
    ];
  }

  /**
   * The id becomes the next segment of the address, relative to the list, and from there the key
   * of the opened form.
   */
  protected open({ id }: QueuedForm): void {
    void this.router.navigate([id], { relativeTo: this.route });
  }

  /**
   * Sends the forms, then tidies the selection, then reports. The problems come back as a result,
   * so that they can be shown one after another when all is done.
   */
  private async upload(forms: readonly QueuedForm[]): Promise<void> {
    const problems = await this.stored.upload(forms);
    // What is still selected can be tried again. The user may have left the list meanwhile.
    if (!this.destroyRef.destroyed)
      this.table().select.deselect(forms.filter((form) => this.stored.getState(form) === 'completed'));
    // Without a session a single notice that the forms are queued takes the place of the alerts,
    // which would otherwise follow one by one.
    if (!this.auth.isAuthenticated) return this.toasts.warning(this.text(ShellTK.FormFeedbackQueued));
    for (const problem of problems) await this.modals.openAlert(problem);
  }

  /**
   * Asks first, and a refusal ends it before anything is touched. What stored.delete gives back
   * are the forms that were sent before they could be deleted, each of which gets its own warning.
   */
  private async delete(forms: readonly QueuedForm[]): Promise<void> {
    if (!(await this.modals.openConfirm({ isDestructive: true }))) return;
    try {
      for (const form of await this.stored.delete(forms)) {
        const argument = this.nameOf(form);
        this.toasts.warning(this.text(VeldraTK.OfflineFormsDeletionTooLateMessage, { argument }));
      }
    } finally {
      // Also done when the deletion fails halfway: some forms may be gone by then, and the rows
      // have to match the store again.
      this.source.set(new OfflineFormsSource(this.stored));
    }
  }
}

/**
 * Either the context of one row or those of several, depending on the multiplicity of the action.
 */
type Rows = TableRowContext<QueuedForm> | TableRowContext<QueuedForm>[];

/**
 * Wrapping and flattening by one level brings both shapes to a list: a single row gives a list of
 * one form, an array keeps its length and order.
 */
const formsOf = (rows: Rows) => [rows].flat().map(({ $implicit }) => $implicit);

const toWallClockText = (date: Date) => formatWallClock(instantToWallClock(date), DATE_TIME_DATA_FORMAT);
