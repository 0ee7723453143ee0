/*
 * Shows the visible fields of a workflow stage in a box and, below them, the revisions that are
 * loaded for it. On init it settles the fields and whether the box starts open, follows
 * navigation, and begins loading. The revisions arrive later through a signal, from which the
 * template draws both the extra fields and a warning if one of them failed. The retry button of
 * that warning runs the same loading again.
 */
import {
  Component,
  DestroyRef,
  ElementRef,
  OnInit,
  PendingTasks,
  computed,
  inject,
  signal,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { FieldType } from '@sdk';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { ComponentRegistry } from '@library/foundation/forms/component-registry';
import { RuntimeField } from '@library/data/runtime-definition';
import { Message } from '@library/kit/message/message';
import { keepStill } from '@library/kit/panel/aim-at';
import { areaAround } from '@library/kit/panel/areas';
import { FieldHost } from '../../field-host/field-host';
import { FormSettings } from '../../form/form-settings';
import { NavigationService } from '../../navigation/form-navigation-service';
import { FormRevisionService, RevisionData } from '../../revisions/form-revision-service';
import { WorkflowService } from '../../workflow/workflow-service';
import { FieldBox } from '../field-box/field-box';
import { FieldContainer } from '../field-container';
import { FieldList } from '../field-list/field-list';
import { sectionRegistry } from './section-registry';

/** One stage of a form's workflow: its fields, and what was answered on the way out of it. */
@Component({
  selector: 'kn-section',
  imports: [FieldBox, FieldHost, FieldList, Message, TranslatePipe],
  template: `
    <kn-field-box
      [field]="field"
      [small]="isDisabled() && isSummary"
      [message]="message()"
      [isExpanded]="contentExpanded()"
      (isExpandedChange)="contentExpanded.set($event)"
    >
      <kn-field-list [fields]="fields" [scope]="scope" />
      @for (revision of revisionData(); track revision) {
        @if (revision.field.fields.length) {
          <kn-field [field]="revision.field" [scope]="revision.formData" />
        }
      }
      @if (failure(); as failure) {
        <kn-message class="warning small" icon="warningSolid" [failure]="failure" [retry]="askAgain">
          {{ keys.EarlierAnswersErrorLoad | translate }}
        </kn-message>
      }
    </kn-field-box>
  `,
  styleUrl: './section.css',
  providers: [{ provide: ComponentRegistry, useFactory: sectionRegistry }],
  host: {
    class: 'kn-form-group',
    '[class.collapsed]': '!contentExpanded()',
    '[class.disabled]': 'isDisabled() && !isSummary',
    '[attr.data-active]': '!isDisabled()',
  },
})
export class Section extends FieldContainer implements OnInit {
  /**
   * Public because FormStepper uses it as the scroll anchor of its steps.
   */
  readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly workflow = inject(WorkflowService);
  private readonly revisions = inject(FormRevisionService);
  private readonly navigation = inject(NavigationService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly settings = inject(FormSettings);
  private readonly pendingTasks = inject(PendingTasks);

  protected fields: RuntimeField[] = [];
  protected readonly contentExpanded = signal(true);
  protected readonly revisionData = signal<RevisionData[]>([]);
  /**
   * The first failure found stands for all; when there is none, the warning isn't drawn.
   */
  protected readonly failure = computed(() => this.revisionData().find(({ failure }) => failure)?.failure);
  protected readonly keys = CommonTK;

  ngOnInit(): void {
    const { field, navigation, workflow } = this;
    // Action groups are left out even if visible. The other children are chosen by the workflow,
    // not by `isGranted` as in FieldGroup.
    this.fields = field.fields.filter(
      (child) => child.type !== FieldType.ActionGroup && workflow.isVisible(child),
    );
    // Starts closed only if the control is disabled and there is a template config without
    // `expandWhenInactive`. A disabled section with no config at all starts open.
    this.contentExpanded.set(
      this.control.enabled || !field.templateConfig || !!field.templateConfig.expandWhenInactive,
    );
    if (this.formService.definitionSettings.isNavigationEnabled) navigation.register(field, this.element);
    navigation.onNavigation
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe((target) => this.onNavigation(target));
    // One call serves both cases: on screen it just runs on, while for print the same promise is
    // held as a pending task, so the application doesn't count as stable before it settles.
    const revisions = this.showRevisions();
    // Paper waits for them.
    if (this.settings.print) this.pendingTasks.run(() => revisions);
  }

  /**
   * An arrow function, since the template hands it over as a value and it must keep its `this`.
   * The service is told to ask again before the data is requested anew.
   */
  protected readonly askAgain = (): void => {
    this.revisions.askAgain(this.field);
    void this.showRevisions();
  };

  /** They may come late, when the user answers the section below. */
  private async showRevisions(): Promise<void> {
    const data = await this.revisions.getRevisionData(this.field);
    // Nothing to show, so the signal and the page stay as they are.
    if (!data.length) return;
    // Finds the section being answered by the `data-active` attribute that the host binding above
    // writes, so the two must change together. `keepStill` has to come before the data is set,
    // because the new content may move that section.
    const open = areaAround(this.element)?.querySelector<HTMLElement>('kn-section[data-active="true"]');
    if (open) keepStill(open);
    this.revisionData.set(data);
  }

  private onNavigation(target: RuntimeField): void {
    const { navigation, contentExpanded } = this;
    const { original: field } = this.node;
    // Opens for the section itself and for its direct children, but not for fields deeper down.
    // For a child it only opens; `setActive` is called just when the section is the target.
    if (contentExpanded() || (target !== field && !field.fields.includes(target))) return;
    contentExpanded.set(true);
    // Only what is laid out can be scrolled to.
    if (target === field) setTimeout(() => navigation.setActive(field, true));
  }
}
