/*
 * Shows one item of a repeat for filling in, with its title, its granted fields and its errors.
 * The component provides the item's own scope manager, so the fields below it work on this item
 * and not on the scope around the repeat. That provider reads the required input item, which must
 * be set before anything asks for the manager. Title, state and errors are computed from the
 * item's control and record, and a removal is just reported to the parent.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, ElementRef, booleanAttribute, computed, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { FormStyle, isDataSeed } from '@sdk';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Expander } from '@library/kit/expander/expander';
import { ExpanderHeader } from '@library/kit/expander/expander-header';
import { Icon } from '@library/kit/icon/icon';
import { ErrorMessage } from '@library/controls/error/error-message';
import { KnControlGroup } from '@library/controls/kn-control-group';
import { RuntimeField } from '@library/data/runtime-definition';
import { DataSeedMappingsDisplay } from '@library/display/list/data-seed-mappings-display';
import { FieldList } from '@library/form-engine/containers/field-list/field-list';
import { FormService } from '@library/form-engine/form/form-service';
import { RepeatItem } from '@library/form-engine/field-node/repeat-items';
import { ScopeManager } from '@library/form-engine/scope/scope-manager';
import { injectUnseenError } from '../../unseen-error';
import { itemTitle } from './item-title';

/** One item of a repeat with an input for each of its fields. */
@Component({
  selector: 'kn-repeat-form',
  imports: [
    DataSeedMappingsDisplay,
    ErrorMessage,
    Expander,
    ExpanderHeader,
    FieldList,
    Icon,
    NgTemplateOutlet,
    TranslatePipe,
  ],
  templateUrl: './repeat-form.html',
  styleUrl: './repeat-form.css',
  providers: [{ provide: ScopeManager, useFactory: () => inject(RepeatForm).item().scopeManager }],
  host: {
    tabindex: '-1',
    role: 'group',
    '[attr.aria-label]': 'title()',
    '[class.kn-box]': '!inModal()',
    '[class.kn-when-near]': '!inModal()',
    '[class.disabled]': 'isDisabled() && !isSummary',
    '[class.error]': 'hasError()',
  },
})
export class RepeatForm {
  /** The repeat. */
  readonly field = input.required<RuntimeField>();
  readonly item = input.required<RepeatItem>();
  readonly index = input.required<number>();
  /** Leaves the title to the modal. */
  readonly inModal = input(false, { transform: booleanAttribute });
  readonly remove = output<void>();

  readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly formService = inject(FormService);
  protected readonly fields = computed(() =>
    this.field().fields.filter((field) => this.formService.isGranted(field)),
  );
  /**
   * A record that looks like a seed does not count when the repeat has no source.
   */
  protected readonly seed = computed(() => {
    const { record } = this.item();
    return this.field().sourceConfig && isDataSeed(record) ? record : undefined;
  });

  protected readonly keys = SharedTermsTK;
  get control(): KnControlGroup {
    return this.item().control;
  }

  protected readonly isSummary = this.formService.style === FormStyle.Summary;
  readonly isDisabled = computed(() => {
    // The result is dropped on purpose: the call makes this computed run again with each new
    // revision of the control, so that disabled is not read from an old result.
    this.control.revision();
    return this.control.disabled;
  });
  /**
   * An item that was never submitted shows no error, however invalid it is.
   */
  protected readonly hasError = computed(() => this.control.submitted && this.control.invalid);
  private readonly unseenError = injectUnseenError();
  /** Of a rule on the whole item. */
  protected readonly message = computed(() => {
    if (!this.hasError()) return undefined;
    const own = this.control.errors?.['message'] as string | undefined;
    // A message set on the item itself wins; otherwise unseenError gets the control and the fields
    // to find one.
    return own ?? this.unseenError(this.control, this.item().scopeManager.fields);
  });
  /**
   * Items of an autofilled list follow from its expression, so the user cannot take one away.
   */
  protected readonly isRemovable = computed(() => !this.isDisabled() && !this.field().autofill);
  /** Follows what is typed. */
  protected readonly title = computed(() => {
    // Read for its side effect as above: the record may change without a signal, and the title
    // would keep its first wording.
    this.control.revision();
    return itemTitle(this.field(), this.item().record, this.index());
  });

  /** The next key reaches its first field; no keyboard opens on a phone. */
  focus(): void {
    // The host has tabindex -1, so it can take the focus by code without being a tab stop.
    this.element.focus();
  }
}
