/*
 * Shows the granted children of a field in a box that opens and closes, and marks it as disabled
 * or wrong from the state of its control. If navigation is enabled and the field is eligible, the
 * group joins it on init. From then on, a navigation to this group while it is closed opens it
 * first and then makes it active.
 */
import { Component, DestroyRef, ElementRef, OnInit, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FieldType } from '@sdk';
import { FormFunctions } from '@library/foundation/forms/form-functions';
import { RuntimeField } from '@library/data/runtime-definition';
import { NavigationService } from '../../navigation/form-navigation-service';
import { NavigationEntry } from '../../navigation/navigation-entry';
import { FieldBox } from '../field-box/field-box';
import { FieldContainer } from '../field-container';
import { FieldList } from '../field-list/field-list';

/** Fields that belong together; also shows steppers and steps where nobody is led through them. */
@Component({
  selector: 'kn-form-group',
  imports: [FieldBox, FieldList],
  template: `
    <kn-field-box
      [field]="field"
      [label]="label"
      [small]="isDisabled() && isSummary"
      [error]="hasError()"
      [message]="message()"
      [isExpanded]="contentExpanded()"
      (isExpandedChange)="contentExpanded.set($event)"
    >
      <kn-field-list [fields]="fields" [scope]="scope" />
    </kn-field-box>
  `,
  styles: ':host { display: block; }',
  host: {
    class: 'kn-box',
    '[class.collapsed]': '!contentExpanded()',
    '[class.disabled]': '(field.isReadOnly || isDisabled()) && !isSummary',
    '[class.error]': 'hasError()',
  },
})
export class FieldGroup extends FieldContainer implements OnInit {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly destroyRef = inject(DestroyRef);
  private readonly navigation = inject(NavigationService);
  private readonly navigationEntry = new NavigationEntry();

  protected fields: RuntimeField[] = [];
  /**
   * Shared by the box, the `collapsed` class of the host and the navigation handler, so a change
   * from any side shows in all of them.
   */
  protected readonly contentExpanded = signal(true);

  /**
   * A step labelled "Personal details" with the short label "Person" is headed "Person"; a group
   * with the same labels keeps "Personal details". An empty short label falls back to the long
   * one.
   */
  protected get label(): string {
    const { type, label = '', shortLabel } = this.field;
    return (type === FieldType.Step && shortLabel) || label;
  }

  ngOnInit(): void {
    const { field, formService } = this;
    this.fields = field.fields.filter((child) => formService.isGranted(child));
    const { isNavigationEnabled } = formService.definitionSettings;
    if (isNavigationEnabled && FormFunctions.isFieldEligibleForNavigation(field)) this.joinNavigation();
  }

  private joinNavigation(): void {
    const { field, navigation, contentExpanded } = this;
    this.navigationEntry.join(field, this.control, this.element);
    // This runs from `ngOnInit`, outside an injection context, so `takeUntilDestroyed` has to be
    // handed the DestroyRef.
    navigation.onNavigation.pipe(takeUntilDestroyed(this.destroyRef)).subscribe((target) => {
      // Targets are compared with the node's original field, not with `field`. A group that is
      // already open has nothing to do here.
      if (target !== this.node.original || contentExpanded()) return;
      contentExpanded.set(true);
      // Only what is laid out can be scrolled to.
      setTimeout(() => navigation.setActive(field, true));
    });
  }
}
