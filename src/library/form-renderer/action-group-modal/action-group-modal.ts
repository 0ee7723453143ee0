/*
 * Lets the user fill in the fields of an action group before the action goes on. withoutAnswers
 * prepares the record, startScope starts a scope for the group on it beneath the scope of the
 * form, and confirm closes the modal with that record. While the answers are invalid the modal
 * stays open and leads the user to the errors. If the owner is destroyed first, the modal closes
 * without a record.
 */
import { Component, Injector, ViewRef, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { FormData } from '@sdk';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Help } from '@library/kit/help/help';
import { EditorModal } from '@library/kit/modal/editor-modal';
import { Panel } from '@library/kit/panel/panel';
import { ErrorMessage } from '@library/controls/error/error-message';
import { RuntimeField } from '@library/data/runtime-definition';
import { SettlingQueue } from '@library/form-engine/behaviours/settling-queue';
import { DrawingQueue } from '@library/form-engine/drawing/drawing-queue';
import { FieldList } from '@library/form-engine/containers/field-list/field-list';
import { FormService } from '@library/form-engine/form/form-service';
import { ScopeManager } from '@library/form-engine/scope/scope-manager';
import { startScope } from '@library/form-engine/scope/start-scope';
import { withoutAnswers } from '@library/form-engine/workflow/without-answers';
import { ErrorGuide } from '../error-guide';
import { injectUnseenError } from '../unseen-error';

export interface ActionGroupModalData {
  field: RuntimeField;
  parentScopeManager: ScopeManager;
  /** As it will be once the action is taken. */
  formData: FormData;
  /** Given before, in a record that could not be stored. */
  answers?: FormData;
  /** The form as long as it shows the record: without it nobody takes the answers. */
  owner: ViewRef;
}

/** Asks what an action wants to know, and closes with the completed record. It opens in the injector of its form. */
@Component({
  selector: 'kn-action-group-modal',
  imports: [ErrorMessage, FieldList, Help, Panel, TranslatePipe],
  templateUrl: './action-group-modal.html',
  styleUrl: '../fields-modal.css',
  providers: [ScopeManager, ErrorGuide],
  host: { class: 'kn-form-card' },
})
export class ActionGroupModal extends EditorModal<ActionGroupModalData, FormData> {
  protected readonly keys = SharedTermsTK;
  protected readonly formService = inject(FormService);
  private readonly errorGuide = inject(ErrorGuide);
  private readonly queue = inject(SettlingQueue);
  private readonly drawing = inject(DrawingQueue);

  protected readonly field = this.data.field;
  protected readonly formData = withoutAnswers(this.data.formData, this.field, this.data.answers);
  /**
   * Fields are initialised from top to bottom, so field and formData must stand above this call
   * and control below it. confirm hands back this same formData object, so it must not be swapped
   * for another once the scope has started on it.
   */
  private readonly scopeManager = startScope(
    inject(Injector),
    this.field,
    this.formData,
    this.data.parentScopeManager,
  );
  private readonly control = this.scopeManager.control;
  private readonly unseenError = injectUnseenError();
  /**
   * While showError is false there is no error to show. After that the control's own message wins,
   * and unseenError is asked only where that message is null or undefined.
   */
  protected readonly error = computed(
    () =>
      this.control.showError &&
      (this.control.errors?.['message'] ?? this.unseenError(this.control, this.scopeManager.fields)),
  );

  constructor() {
    super();
    this.data.owner.onDestroy(() => this.runtime.close());
  }

  protected get isChanged(): boolean {
    return this.control.dirty;
  }

  protected confirm(): void {
    // Both queues are emptied before valid is read, drawing first, in the same order as
    // WorkflowService.validate. Otherwise the check could judge a state that is about to change.
    this.drawing.finish();
    this.queue.settle();
    if (this.control.valid) {
      this.runtime.close(this.formData);
    } else {
      this.control.setSubmitted();
      this.scopeManager.fields.locateMissing();
      this.errorGuide.showFirst();
    }
  }
}
