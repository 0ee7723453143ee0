/*
 * Offers the actions of the workflow, or the host's own submit button where the definition has no
 * sections, and says what is wrong after an attempt. Both validate and take ask WorkflowService
 * and, when refused, have ErrorGuide show the first error. An observer on the element before the
 * bar decides whether it floats, and float writes the answer to the signal and to the workflow's
 * actionPosition, which must agree. The modal that open shows leads back to take, so an action
 * runs the same way from either place.
 */
import {
  Component,
  DestroyRef,
  ElementRef,
  Injector,
  OnInit,
  afterNextRender,
  computed,
  inject,
  input,
  output,
  signal,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Icon } from '@library/kit/icon/icon';
import { ModalService } from '@library/kit/modal/modal.service';
import { ErrorMessage } from '@library/controls/error/error-message';
import { FormService } from '@library/form-engine/form/form-service';
import { ScopeManager } from '@library/form-engine/scope/scope-manager';
import { findShownError } from '@library/form-engine/scope/validation-passes';
import { isSection } from '@library/form-engine/workflow/sections';
import { WorkflowAction } from '@library/form-engine/workflow/workflow-action';
import { WorkflowService } from '@library/form-engine/workflow/workflow-service';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { InputTK } from '../dictionary';
import { ErrorGuide } from '../error-guide';
import { injectUnseenError } from '../unseen-error';
import { WorkflowActions } from './workflow-actions';

/** What the user can do with the form. In a long one it floats, if there is an action that must always be at hand. */
@Component({
  selector: 'kn-workflow',
  imports: [ErrorMessage, Icon, TranslatePipe],
  templateUrl: './workflow-bar.html',
  styleUrl: './workflow-bar.css',
  host: { '[class.floating]': 'isFloating()', '[class.kn-docked]': 'isFloating()' },
})
export class WorkflowBar implements OnInit {
  /** Stands right before the bar: while it is out of view the bar floats. */
  readonly positionReference = input.required<Element>();
  readonly cancelClick = output<void>();
  // eslint-disable-next-line @angular-eslint/no-output-native -- there is no native form inside that could send one
  readonly submit = output<void>();

  protected readonly keys = SharedTermsTK;
  protected readonly workflow = inject(WorkflowService);
  private readonly formService = inject(FormService);
  private readonly errorGuide = inject(ErrorGuide);
  private readonly modals = inject(ModalService);
  private readonly scopeManager = inject(ScopeManager);
  private readonly root = this.scopeManager.control;
  private readonly destroyRef = inject(DestroyRef);
  private readonly injector = inject(Injector);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /**
   * Undefined until the first transition is requested and true from then on, so an untouched form
   * shows no error here.
   */
  private readonly isChecked = toSignal(this.workflow.transitionRequested.pipe(map(() => true)));
  private readonly hasErrors = computed(() => {
    // Read only for the dependency: the computed runs again whenever the revision changes, even if
    // nothing else that findShownError looks at is a signal.
    this.root.revision();
    return !!findShownError(this.root);
  });
  private readonly transitionError = injectText()(InputTK.FormErrorTransitionInvalid);
  /**
   * Goes before the general message. It gives undefined unless the wrong question is one that the
   * form doesn't show, and then transitionError takes over.
   */
  private readonly unseenError = injectUnseenError();
  /** A draft is on its way whatever is still wrong. */
  protected readonly error = computed(() =>
    this.isChecked() && !this.formService.inProgress && this.hasErrors() && this.workflow.isWorkflowEnabled
      ? (this.unseenError(this.root, this.scopeManager.fields) ?? this.transitionError)
      : null,
  );

  protected readonly isFloating = signal(false);
  protected readonly isDisabled = computed(() => this.formService.disabled || this.formService.inProgress);
  protected readonly cancelLabel = this.formService.configuration.optionalCancelButtonLabel;
  /**
   * One section among the top-level fields is enough to drop the host's submit button. Without a
   * definition the host's label is used.
   */
  protected readonly submitLabel = this.workflow.definition?.fields.some(isSection)
    ? undefined
    : this.formService.configuration.optionalSubmitButtonLabel;

  ngOnInit(): void {
    // The position is kept in the service, so it is set before the actions are read and set back
    // on destroy. Otherwise it could stay 'floating' after the bar is gone.
    this.float(false);
    // The observer needs positionReference, a required input that cannot be read before ngOnInit.
    if (this.workflow.actions.some(({ transition }) => transition.hasPersistentVisibility))
      this.followScrolling();
    this.destroyRef.onDestroy(() => this.float(false));
  }

  protected validate(): void {
    if (this.workflow.validate()) this.submit.emit();
    else this.errorGuide.showFirst();
  }

  protected take(action: WorkflowAction): void {
    // A false result means that the action was refused; the user is then led to the first error.
    if (!this.workflow.trigger(action)) this.errorGuide.showFirst();
  }

  /** On a small screen a floating bar is one button, which opens the actions. */
  protected async open(): Promise<void> {
    const data = { actions: this.workflow.actions, cancelClickLabel: this.cancelLabel };
    const action = await this.modals.openFit(WorkflowActions, data);
    // Closing the modal without a choice gives no action, and then neither branch runs.
    if (action === 'cancel') this.cancelClick.emit();
    else if (action) this.take(action);
  }

  private followScrolling(): void {
    const observer = new IntersectionObserver((entries) => {
      // Noted before the bar changes: when the focused button is removed, the browser moves
      // activeElement to the body.
      const focused = document.activeElement;
      // Several changes may arrive in one batch, and only the last tells where the reference is
      // now.
      this.float(!entries.at(-1)!.isIntersecting);
      // The buttons of the other place exist only after rendering. The injector is passed because
      // an observer callback runs outside any injection context.
      if (this.element.contains(focused))
        afterNextRender(() => this.keepFocus(focused!), { injector: this.injector });
    });
    // The observer also reports once right after this call, so a long form floats its bar before
    // anybody scrolls.
    observer.observe(this.positionReference());
    this.destroyRef.onDestroy(() => observer.disconnect());
  }

  /** The other place has other buttons. */
  private keepFocus(focused: Element): void {
    // A button may be gone from the document or just hidden by styles; the focus stays only if
    // neither is the case.
    if (focused.isConnected && focused.checkVisibility()) return;
    const buttons = [...this.element.querySelectorAll('button')];
    // Scrolling to the button could bring the reference back into view and so turn the bar round
    // again.
    buttons.find((button) => button.checkVisibility())?.focus({ preventScroll: true });
  }

  private float(isFloating: boolean): void {
    this.isFloating.set(isFloating);
    this.workflow.actionPosition = isFloating ? 'floating' : 'default';
  }
}
