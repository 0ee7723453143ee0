/*
 * Shows one record and connects it with its surroundings: the address, the breadcrumbs, a table
 * that may lie around it and the way back. The inputs are handed to `start`, and from then on
 * `RecordLife` holds the current definition and record, which can differ from the inputs after a
 * save or a new start. A screen that was opened without form data can begin again, after a link to
 * the same form or after it is done on the home page. Both ways go through `startAnew`.
 */
import { Component, OnInit, computed, effect, inject, input, resource, signal } from '@angular/core';
import { ActivatedRoute, RouterLink } from '@angular/router';
import { BreadcrumbsService } from '@app/core/breadcrumbs-service';
import { ShellTK } from '@app/core/dictionaries/shell';
import { DialogsService } from '@app/core/dialogs-service';
import { EditedData } from '@app/core/edited-data/edited-data';
import { formDataSegment } from '@app/core/route-segments';
import { RuntimeDefinition } from '@library/data/runtime-definition';
import { DataDisplayList } from '@library/display/list/data-display-list';
import { TableContainerManager } from '@library/filters-tables/container/table-container-manager';
import { Breadcrumbs } from '@library/kit/breadcrumbs/breadcrumbs';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { FormFunctions } from '@library/foundation/forms/form-functions';
import { ToastService } from '@library/kit/toast/toast.service';
import { TranslatePipe } from '@ngx-translate/core';
import { FormData, FormDataParent, ensureKnRequestError } from '@sdk';
import { exhaustMap, filter } from 'rxjs';
import { ShellNavigationService } from '../../navigation/navigation-service';
import { FormDefinitions } from '../form-definitions';
import { RecordForm } from '../record-form/record-form';
import { RecordLife } from '../record-life/record-life';
import { findOrigin } from './find-origin';
import { RecordAddress } from './record-address';

/** One submission: a new one, or one that the platform holds. */
@Component({
  selector: 'kv-form',
  imports: [Breadcrumbs, DataDisplayList, RecordForm, RouterLink, TranslatePipe],
  templateUrl: './form-screen.html',
  styleUrl: './form-screen.css',
  providers: [BreadcrumbsService, RecordAddress, RecordLife],
})
export class FormScreen extends EditedData implements OnInit {
  /** This screen's own: a new submission writes its automatic values into it. */
  readonly definition = input.required<RuntimeDefinition>();
  /** Absent for a new submission. */
  readonly formData = input<FormData>();
  /**
   * Names the screen in the breadcrumbs as long as the record has no `_seqId`.
   */
  readonly title = input<string>();

  protected readonly life = inject(RecordLife);
  private readonly definitions = inject(FormDefinitions);
  private readonly trail = inject(BreadcrumbsService);
  /**
   * Null outside a table. Its presence decides on the breadcrumbs, on the form of the address and
   * on where `back` leads.
   */
  private readonly table = inject(TableContainerManager, { optional: true });
  private readonly navigation = inject(ShellNavigationService);
  private readonly route = inject(ActivatedRoute);
  private readonly address = inject(RecordAddress);
  private readonly dialogs = inject(DialogsService);
  private readonly toasts = inject(ToastService);
  private readonly text = injectText();

  protected readonly keys = ShellTK;
  private readonly parent = signal<FormDataParent | undefined>(undefined);
  /**
   * While `parent` is undefined the loader does not run and there is no link. Another parent
   * aborts the request for the one before.
   */
  protected readonly origin = resource({
    params: () => this.parent(),
    loader: ({ params, abortSignal }) => findOrigin(this.definitions, params, { signal: abortSignal }),
  }).value;
  protected readonly identifier = computed(() => [
    { term: this.text(CommonTK.FormMetadataFieldIdLabel), data: this.life.record()?.id },
  ]);
  /**
   * Empty without a version, so that the list gets no entry without a value.
   */
  protected readonly version = computed(() => {
    const version = this.life.definition()?.version;
    return version
      ? [{ term: this.text(CommonTK.FormMetadataFieldDefinitionVersionLabel), data: version }]
      : [];
  });
  protected readonly breadcrumbs = computed(() => (this.table ? this.trail.getBreadcrumbs() : undefined));

  constructor() {
    super();
    const { life } = this;
    // Unsaved changes add a star: `INC-7` becomes `INC-7 *`.
    effect(() => {
      const name = life.isNew() ? this.text(SharedTermsTK.NewLabel) : (life.record()?._seqId ?? this.title());
      this.trail.title = `${name}${this.edited ? ' *' : ''}`;
    });
    // The table finds the row by `id`, so the saved item has to carry it.
    life.saved.subscribe((item) => this.table?.updateItem?.next({ item, trackBy: 'id' }));
    // Somebody else may have changed it since it was listed.
    life.found.subscribe((item) => this.table?.seenItem?.next(item));
    // A screen with form data belongs to that record and does not follow such links.
    this.address.left
      .pipe(
        filter(() => !this.formData()),
        // Another link while the user is asked is followed with the answer.
        exhaustMap(() => this.followAddress()),
      )
      .subscribe();
  }

  /**
   * Required inputs cannot be read in the constructor yet, so the start has to wait until here.
   */
  ngOnInit(): void {
    this.start(this.definition(), this.formData());
  }

  /** A reload finds a record that has just been stored for the first time. */
  protected nameAddress(): void {
    // With form data the address names the record already. Otherwise the record has to be stored
    // by now, as its `id` is taken for granted.
    if (this.formData()) return;
    const { id } = this.life.record()!;
    // In a table the path is relative to the route, so the table stays in the address. Elsewhere
    // it is absolute, such as `/form-data/incidents/` and the id.
    if (this.table) this.address.replace(['..', id], this.route);
    else this.address.replace(['/', formDataSegment, this.life.definition()!.bucket, id]);
  }

  /**
   * The order matters: a table comes before the home page, and only a new submission on the home
   * page starts again. The rest goes back in the navigation.
   */
  protected back(): void {
    if (this.table) this.navigation.backTo(['..'], this.route);
    else if (!this.formData() && this.navigation.isHome) void this.startAnew();
    else this.navigation.back(true);
  }

  private start(definition: RuntimeDefinition, stored?: FormData): void {
    if (!stored) {
      // The answers in the address become automatic values of the definition, so this has to come
      // before `life.start` receives it.
      FormFunctions.amendDefinitionAutofills(definition, this.address.answers);
      this.address.begin();
    }
    this.life.start(definition, stored);
    // A new submission clears the parent, so no link to an origin remains from the record before.
    this.parent.set(stored?._parent);
  }

  /**
   * Without unsaved changes there is no question. When the user stays, the address has to return
   * to the form that is still shown.
   */
  private async followAddress(): Promise<void> {
    if (this.edited && !(await this.dialogs.confirmLeaveWithoutSaving())) this.address.keep();
    else await this.startAnew();
  }

  private async startAnew(): Promise<void> {
    try {
      // Loads the definition instead of reusing the input, into which the answers of the former
      // address were written. Without a version it gets the latest one.
      this.start(await this.definitions.get(this.definition().identifier));
    } catch (error) {
      // When loading fails, `start` has not run and the former form is still there, so its address
      // is put back, too.
      this.address.keep();
      this.toasts.error(ensureKnRequestError(error).message, { about: this });
    }
  }
}
