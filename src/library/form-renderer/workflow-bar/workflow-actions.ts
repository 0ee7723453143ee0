/*
 * Lists a form's actions as buttons in a modal and closes it with the action that was pressed, or
 * with the string 'cancel' for the host's own cancel button. It triggers nothing itself: whoever
 * opened it acts on the result.
 */
import { Component } from '@angular/core';
import { CloseButton } from '@library/kit/modal/close-button/close-button';
import { Modal } from '@library/kit/modal/modal';
import { WorkflowAction } from '@library/form-engine/workflow/workflow-action';

export interface WorkflowActionsData {
  /**
   * An action labelled "Cancel" merely looks like the host's cancel button. It closes the modal
   * with the action, not with 'cancel'.
   */
  actions: WorkflowAction[];
  /**
   * Without a label there is no cancel button.
   */
  cancelClickLabel?: string;
}

/** The actions of a form on a small screen. Whoever closes it without one goes on with the form. */
@Component({
  selector: 'kn-workflow-actions',
  imports: [CloseButton],
  template: `
    <header class="kn-app-bar flat"><kn-close-button /></header>
    <div class="actions">
      @for (action of data.actions; track action) {
        @let label = action.transition.actionLabel;
        <button
          type="button"
          class="kn-button"
          [class.tertiary]="label === 'Cancel'"
          (click)="runtime.close(action)"
        >
          {{ label }}
        </button>
      }
      @if (data.cancelClickLabel) {
        <button type="button" class="kn-button tertiary" (click)="runtime.close('cancel')">
          {{ data.cancelClickLabel }}
        </button>
      }
    </div>
  `,
  styles: `
    .actions {
      display: flex;
      flex-direction: column;
      gap: 1rem;
      min-width: 16rem;
      padding: 1rem 1.5rem 1.5rem;
    }
  `,
  host: { class: 'kn-form-card' },
})
export class WorkflowActions extends Modal<WorkflowActionsData, WorkflowAction | 'cancel'> {}
