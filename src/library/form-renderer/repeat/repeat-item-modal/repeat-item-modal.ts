import { AfterViewInit, Component, DestroyRef, Injector, computed, inject, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Help } from '@library/kit/help/help';
import { Icon } from '@library/kit/icon/icon';
import { EditorModal } from '@library/kit/modal/editor-modal';
import { Panel } from '@library/kit/panel/panel';
import { RuntimeField } from '@library/data/runtime-definition';
import { SettlingQueue } from '@library/form-engine/behaviours/settling-queue';
import { DrawingQueue } from '@library/form-engine/drawing/drawing-queue';
import { Answers } from '@library/form-engine/field-node/answers';
import { LateAnswers } from '@library/form-engine/field-node/late-answers';
import { RepeatItem } from '@library/form-engine/field-node/repeat-items';
import { FormService } from '@library/form-engine/form/form-service';
import { Scope } from '@library/form-engine/scope/scope';
import { ScopeManager } from '@library/form-engine/scope/scope-manager';
import { validateTree } from '@library/form-engine/scope/validation-passes';
import { WorkflowService } from '@library/form-engine/workflow/workflow-service';
import { ErrorGuide } from '../../error-guide';
import { RepeatForm } from '../repeat-form/repeat-form';

export interface RepeatItemModalData {
  field: RuntimeField;
  scope: Scope;
  /** What the form knows of the answers in it: the modal writes into this one, too. */
  answers: Answers;
  index: number;
  /** The form has been checked: what is wrong with the item shows at once. */
  isChecked?: boolean;
  /** Of the repeat: without it nobody takes the item. */
  owner: DestroyRef;
}

/** Edits a copy of an item, and closes with it. It opens in the injector of its repeat. */
@Component({
  selector: 'kn-repeat-item-modal',
  imports: [Help, Icon, Panel, RepeatForm, TranslatePipe],
  templateUrl: './repeat-item-modal.html',
  styleUrl: '../../fields-modal.css',
  providers: [ErrorGuide],
  host: { class: 'kn-form-card' },
})
export class RepeatItemModal extends EditorModal<RepeatItemModalData, Scope> implements AfterViewInit {
  private readonly queue = inject(SettlingQueue);
  private readonly drawing = inject(DrawingQueue);
  private readonly errorGuide = inject(ErrorGuide);
  private readonly formService = inject(FormService);
  private readonly scopeManager = inject(ScopeManager);
  private readonly lateAnswers = inject(LateAnswers);
  private readonly workflow = inject(WorkflowService);

  protected readonly keys = SharedTermsTK;
  protected readonly item = new RepeatItem(
    this.data.field,
    JSON.parse(JSON.stringify(this.data.scope)),
    inject(Injector),
    true,
    this.data.answers,
  );
  protected readonly form = viewChild.required(RepeatForm);

  /** Uploads elsewhere in the form hold up its actions, not this item. */
  private readonly othersInProgress = this.formService.tokensInProgress();
  protected readonly isBusy = computed(() =>
    [...this.formService.tokensInProgress()].some((token) => !this.othersInProgress.has(token)),
  );

  constructor() {
    super();
    const stop = this.data.owner.onDestroy(() => this.runtime.close());
    inject(DestroyRef).onDestroy(stop);
    inject(DestroyRef).onDestroy(() => this.item.end());
  }

  ngAfterViewInit(): void {
    if (this.data.isChecked) this.item.control.setSubmitted();
  }

  protected get isChanged(): boolean {
    return this.item.control.dirty;
  }

  protected confirm(): void {
    this.drawing.finish();
    this.queue.settle();
    if (!this.isValid()) {
      this.item.scopeManager.fields.locateMissing();
      return this.errorGuide.showFirst();
    }
    this.lateAnswers.leaveBehind(({ control }) => control?.root === this.item.control);
    this.runtime.close(this.item.record);
  }

  /** Required answers may wait as long as some action does without them. */
  private isValid(): boolean {
    const { control } = this.form();
    const isComplete = this.workflow.actions.every(({ transition }) => transition.validate);
    return isComplete ? validateTree(control) : this.scopeManager.validateExcludingRequired(control);
  }
}
