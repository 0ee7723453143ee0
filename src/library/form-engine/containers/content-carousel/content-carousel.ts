/*
 * Shows the child fields of a container as message pages in a carousel and lifts its own
 * validators once they count as seen. On init it reads whether the field is active, then picks and
 * converts the pages with that answer. The `viewed` event of the carousel leads to `satisfy`, and
 * so does a definition whose pages are all filtered out.
 */
import { Component, OnInit, inject } from '@angular/core';
import { ContextProvider } from '@library/foundation/expressions/context-provider';
import { Carousel } from '@library/kit/carousel/carousel';
import { CarouselPage } from '@library/kit/carousel/carousel-page';
import { FieldTemplateIcons } from '@library/foundation/forms/field-classes';
import { FormFunctions } from '@library/foundation/forms/form-functions';
import { RoleFunctions } from '@library/foundation/forms/role-functions';
import { Message } from '@library/kit/message/message';
import { ErrorLine } from '@library/controls/error/error-line';
import { KnControl } from '@library/controls/kn-control';
import { RuntimeField } from '@library/data/runtime-definition';
import { userRoles } from '../../form/user-roles';
import { WorkflowService } from '../../workflow/workflow-service';
import { FieldContainer } from '../field-container';

/** Messages to turn like pages. A required one is answered once the user has seen them all. */
@Component({
  selector: 'kn-content-carousel',
  imports: [Carousel, CarouselPage, ErrorLine, Message],
  template: `
    <kn-carousel
      [interval]="field.templateConfig?.scrollTime"
      [required]="field.isRequired && isActive"
      [showError]="control.showError"
      (viewed)="satisfy()"
    >
      @for (page of pages; track page) {
        <kn-carousel-page>
          <kn-message [class]="page.classes" [icon]="page.icon" [content]="page.text" />
        </kn-carousel-page>
      }
    </kn-carousel>
    <kn-error [control]="control" />
  `,
  host: { class: 'kn-form-group', '[class.disabled]': 'isDisabled() && !isSummary' },
})
export class ContentCarousel extends FieldContainer<KnControl> implements OnInit {
  private readonly workflow = inject(WorkflowService);
  private readonly roles = userRoles(inject(ContextProvider));

  protected isActive = false;
  protected pages: ReturnType<ContentCarousel['toPage']>[] = [];

  ngOnInit(): void {
    const { fields } = this.field;
    // Must be set before the pages are built: both `isShown` and `toPage` read it.
    this.isActive = this.workflow.isActive(this.field);
    // With three pages defined and none shown, the control is satisfied at once; with no pages
    // defined at all, its validators stay.
    this.pages = fields.filter((page) => this.isShown(page)).map((page) => this.toPage(page));
    // Nobody can see what is meant for others.
    if (fields.length && !this.pages.length) this.satisfy();
  }

  protected satisfy(): void {
    // Removing validators doesn't change the status by itself, so the control must be evaluated
    // again or it would stay invalid.
    this.control.clearValidators();
    this.control.updateValueAndValidity();
  }

  private isShown({ visibleTo, templateConfig }: RuntimeField): boolean {
    // A page with `hideWhenInactive` is dropped while the field is inactive; without that setting
    // it stays, and then only the roles decide.
    const isKept = this.isActive || !templateConfig?.hideWhenInactive;
    return isKept && RoleFunctions.areRolesMatching(this.roles, visibleTo);
  }

  private toPage({ help: text, template, templateConfig }: RuntimeField) {
    const classes = FormFunctions.getContentClasses(templateConfig, this.isActive, template);
    return { text, classes, icon: template && FieldTemplateIcons[template] };
  }
}
