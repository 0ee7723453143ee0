import {
  Component,
  ElementRef,
  Injector,
  Input,
  AfterViewInit,
  OnInit,
  TemplateRef,
  ViewContainerRef,
  ViewRef,
  afterNextRender,
  computed,
  effect,
  inject,
  output,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormData } from '@sdk';
import { ComponentRegistry } from '@library/foundation/forms/component-registry';
import { ModalService } from '@library/kit/modal/modal.service';
import { Panel } from '@library/kit/panel/panel';
import { KnControlGroup } from '@library/controls/kn-control-group';
import { RuntimeDefinition, RuntimeField } from '@library/data/runtime-definition';
import { FieldList } from '@library/form-engine/containers/field-list/field-list';
import { DebuggedForm, FormDebugger } from '@library/form-engine/debugger/form-debugger';
import { DrawingQueue } from '@library/form-engine/drawing/drawing-queue';
import { leadTo } from '@library/form-engine/drawing/lead-to';
import { notePlace } from '@library/form-engine/drawing/note-place';
import { Answers } from '@library/form-engine/field-node/answers';
import { LateAnswers } from '@library/form-engine/field-node/late-answers';
import { FormComponentRegistry } from '@library/form-engine/form/form-component-registries';
import { FormConfiguration, FormService } from '@library/form-engine/form/form-service';
import { FormServiceProviders } from '@library/form-engine/form/form-service-providers';
import { startForm } from '@library/form-engine/form/start-form';
import { NavigationService } from '@library/form-engine/navigation/form-navigation-service';
import { ScopeManager } from '@library/form-engine/scope/scope-manager';
import { completeAction } from '@library/form-engine/workflow/complete-action';
import { FormDataLabel } from '@library/form-engine/workflow/form-data-label';
import { mergeSaved } from '@library/form-engine/workflow/merge-saved';
import { isSection } from '@library/form-engine/workflow/sections';
import { WorkflowService, WorkflowStateChange } from '@library/form-engine/workflow/workflow-service';
import { ActionGroupModal } from '../action-group-modal/action-group-modal';
import { ErrorGuide } from '../error-guide';
import { FormBindings } from '../providers';
import { WorkflowBar } from '../workflow-bar/workflow-bar';
import { FormNavigation } from './form-navigation';
import { FormSubmitEvent } from './form-submit-event';

/** One record on the screen: the user fills it in and takes its actions, the host stores what comes of it. */
@Component({
  selector: 'kn-form',
  imports: [FieldList, FormDataLabel, FormNavigation, Panel, WorkflowBar],
  templateUrl: './form.html',
  styleUrl: './form.css',
  providers: [
    ...FormServiceProviders,
    ...FormBindings,
    ErrorGuide,
    { provide: ComponentRegistry, useExisting: FormComponentRegistry },
  ],
  host: { class: 'kn-fills', '[attr.data-identifier]': 'definition.identifier' },
})
export class Form implements DebuggedForm, OnInit, AfterViewInit {
  // eslint-disable-next-line @angular-eslint/no-output-native -- there is no native form inside that could send one
  readonly submit = output<FormSubmitEvent>();
  readonly cancelClick = output<void>();
  readonly formDataChange = output<FormData>();
  /** Whether the user has changed the record since the form started on it. */
  readonly edited = output<boolean>();

  readonly workflow = inject(WorkflowService);
  private readonly formService = inject(FormService);
  private readonly scopeManager = inject(ScopeManager);
  private readonly lateAnswers = inject(LateAnswers);
  private readonly navigation = inject(NavigationService);
  private readonly drawing = inject(DrawingQueue);
  private readonly formDebugger = inject(FormDebugger, { optional: true });
  private readonly modals = inject(ModalService);
  private readonly injector = inject(Injector);

  private readonly header = viewChild.required<ElementRef<HTMLElement>>('header');
  private readonly panel = viewChild.required(Panel);
  private readonly place = viewChild.required('place', { read: ViewContainerRef });
  private readonly body = viewChild.required<TemplateRef<unknown>>('body');

  private readonly record = signal<FormData>({});
  private readonly root = signal<KnControlGroup | undefined>(undefined);
  /** What is being stored was made of this one. */
  private readonly submitted = signal<FormData | undefined>(undefined);
  private readonly isEdited = computed(() => !!this.root()?.revision() && this.rootControl.dirty);
  private isDisabled = false;
  private isShown = false;
  private isAsking = false;
  private view?: ViewRef;
  /** The section that is filled in. */
  private stage?: RuntimeField;
  /** The host hands it back when it follows `formDataChange`. */
  private announced?: FormData;

  protected fields: RuntimeField[] = [];
  protected readonly isSubmitting = computed(() => this.submitted() === this.record());

  constructor() {
    effect(() => {
      const isEdited = this.isEdited();
      untracked(() => this.edited.emit(isEdited));
    });
    this.workflow.stateChange
      .pipe(takeUntilDestroyed())
      .subscribe((change) => void this.onStateChange(change));
  }

  /** Another one shows with the next record. */
  @Input({ required: true }) definition!: RuntimeDefinition;

  /** Edited in place, so that the host has every answer at once. Another one starts the form anew. */
  @Input({ required: true })
  get formData(): FormData {
    return this.record();
  }
  set formData(formData: FormData) {
    if (formData === this.announced) return;
    this.announced = undefined;
    // The same record under a later version of its form.
    const isCopy = Object.entries(formData).every(([name, value]) => value === this.formData[name]);
    // The host hands on what belongs to the new record after it.
    if (!isCopy) this.unsent = undefined;
    this.open(formData, isCopy ? this.scopeManager.answers : new Answers());
  }

  /** As completed for an action that could not be stored: what it has asked for nobody answers twice. */
  @Input() unsent?: FormData;

  @Input()
  get disabled(): boolean {
    return this.isDisabled;
  }
  set disabled(isDisabled: boolean) {
    if (isDisabled === this.isDisabled) return;
    this.isDisabled = isDisabled;
    this.restart();
  }

  @Input()
  get config(): FormConfiguration {
    return this.formService.configuration;
  }
  set config(config: FormConfiguration | null | undefined) {
    this.formService.configuration = config;
  }

  get rootControl(): KnControlGroup {
    return this.scopeManager.control;
  }

  ngOnInit(): void {
    this.start();
  }

  ngAfterViewInit(): void {
    this.isShown = true;
    this.show();
  }

  /** Shows what is wrong with each field. */
  validate(): void {
    this.rootControl.setSubmitted();
  }

  isVisible(field: RuntimeField): boolean {
    return this.workflow.isVisible(field);
  }

  protected submitCopy(): void {
    void this.store(JSON.parse(JSON.stringify(this.formData)));
  }

  /** Where the user goes on. */
  showActiveSection(): void {
    const { scrollableContainer } = this.panel();
    const find = () => scrollableContainer.querySelector<HTMLElement>('kn-section[data-active="true"]');
    afterNextRender(() => leadTo(this.drawing, find), { injector: this.injector });
  }

  private open(record: FormData, answers: Answers): void {
    this.record.set(record);
    this.scopeManager.answers = answers;
    this.restart();
  }

  private restart(): void {
    if (!this.isShown) return;
    const returnToPlace = notePlace(this.panel().scrollableContainer);
    this.place().clear();
    this.start();
    this.show();
    returnToPlace(this.drawing);
  }

  private start(): void {
    startForm(this.injector, this.definition, this.formData, this.disabled, this.scopeManager.answers);
    this.formDebugger?.register(this, this.scopeManager);
    this.fields = this.definition.fields.filter((field) => this.isVisible(field));
    this.root.set(this.rootControl);
  }

  /** At once, so that whoever looks at the form afterwards finds it there. */
  private show(): void {
    if (this.definition.settings?.isNavigationEnabled) {
      const { offsetHeight } = this.header().nativeElement;
      this.navigation.init(this.definition, this.panel().scrollableContainer, offsetHeight);
    }
    this.view = this.place().createEmbeddedView(this.body());
    this.view.detectChanges();
    this.followStage();
  }

  /** After an action that leads on the user goes on in the next section, if the definition says so. */
  private followStage(): void {
    const { definition, formData, stage, workflow } = this;
    this.stage = definition.fields.find((field) => isSection(field) && workflow.isActive(field));
    if (!definition.settings?.scrollToActiveSection || !formData._history?.length) return;
    const isNext = this.stage && this.stage !== stage && this.stage !== definition.fields[0];
    if (isNext) this.showActiveSection();
  }

  private async onStateChange({ formData, actionGroup }: WorkflowStateChange): Promise<void> {
    if (this.isAsking) return;
    const record = actionGroup ? await this.ask(actionGroup, formData) : formData;
    if (record) void this.store(record, actionGroup);
  }

  /** Gives nothing when the user thinks better of it, or when another record takes the place of this one. */
  private async ask(field: RuntimeField, formData: FormData): Promise<FormData | undefined> {
    const { rootControl, scopeManager, unsent } = this;
    const answers = unsent?._action === formData._action ? unsent : undefined;
    const data = { field, formData, answers, parentScopeManager: scopeManager, owner: this.view! };
    const wasPristine = rootControl.pristine;
    this.isAsking = true;
    const record = await this.modals
      .openLarge(ActionGroupModal, data, undefined, undefined, this.injector)
      .finally(() => (this.isAsking = false));
    if (!record && wasPristine) rootControl.markAsPristine();
    if (record) this.unsent = record;
    return record;
  }

  private async store(answered: FormData, action?: RuntimeField): Promise<void> {
    const live = this.formData;
    const token = this.formService.registerInProgress();
    const cancel = () => {
      this.formService.deregisterInProgress(token);
      if (this.submitted() === live) this.submitted.set(undefined);
    };
    this.submitted.set(live);
    this.lateAnswers.leaveBehind();
    const settling = action && completeAction(this.injector, this.definition, answered, action);
    // A failure must not leave a form that nobody can send.
    settling?.catch(cancel);
    const { record: data, answers } = (await settling) ?? {
      record: answered,
      answers: this.scopeManager.answers,
    };
    if (this.formData !== live || this.view?.destroyed) return cancel();
    const done = (saved?: FormData | null) => {
      if (this.unsent?._action === data._action) this.unsent = undefined;
      // The form may have gone to another record meanwhile.
      if (this.formData === live) this.goOn(mergeSaved(live, data, saved, this.definition), answers);
      cancel();
    };
    this.submit.emit({ data, done, cancel });
  }

  private goOn(record: FormData, answers: Answers): void {
    this.open(record, answers);
    this.announced = record;
    this.formDataChange.emit(record);
  }
}
