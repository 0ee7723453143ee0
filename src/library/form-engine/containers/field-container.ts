import { Directive, Signal, computed, inject } from '@angular/core';
import { FormStyle } from '@sdk';
import { KnControlGroup } from '@library/controls/kn-control-group';
import { LinkedControl } from '@library/controls/linked-control';
import { FieldView } from '../field-host/field-view';
import { FormService } from '../form/form-service';

/**
 * The base of the fields that hold others. What it says about its control changes only when it is otherwise: a
 * group changes at each key pressed in it.
 */
@Directive()
export abstract class FieldContainer<
  Control extends LinkedControl = KnControlGroup,
> extends FieldView<Control> {
  protected readonly formService = inject(FormService);
  readonly isSummary = this.formService.style === FormStyle.Summary;

  get isDisabled(): Signal<boolean> {
    return this.node.disabled;
  }

  readonly hasError = computed(() => this.control.submitted && this.control.invalid);

  /** Of a rule on the whole. What is wrong inside is said there. */
  readonly message = computed(() =>
    this.hasError() ? (this.control.errors?.['message'] as string | undefined) : undefined,
  );
}
