/*
 * Keeps the navigation entry of one field in step with the form. `join` registers the field while
 * it shows, deregisters it when it is hidden, and sets up an effect that passes the control's
 * shown error on to the entry.
 */
import { DestroyRef, Injector, effect, inject } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { map } from 'rxjs';
import { LinkedControl } from '@library/controls/linked-control';
import { RuntimeField } from '@library/data/runtime-definition';
import { FieldHost } from '../field-host/field-host';
import { findShownError } from '../scope/validation-passes';
import { WorkflowService } from '../workflow/workflow-service';
import { NavigationService } from './form-navigation-service';

/** The entry of a group or a step: listed while the field shows, and marked wrong once the user tried to go on. */
export class NavigationEntry {
  private readonly injector = inject(Injector);
  private readonly destroyRef = inject(DestroyRef);
  private readonly navigation = inject(NavigationService);
  private readonly fieldHost = inject(FieldHost);
  /**
   * Undefined until the first request, then true for good.
   */
  private readonly isChecked = toSignal(inject(WorkflowService).transitionRequested.pipe(map(() => true)));

  join(field: RuntimeField, control: LinkedControl, element?: HTMLElement): void {
    const { navigation, injector } = this;
    const host = this.fieldHost.node;
    const list = (isHidden = false) =>
      isHidden ? navigation.deregister(field) : navigation.register(field, element);
    // Without a host node the field counts as shown.
    if (!host?.hidden) list();
    host?.hiddenChanges.pipe(takeUntilDestroyed(this.destroyRef)).subscribe(list);
    const mark = () => {
      if (control.submitted || this.isChecked()) navigation.setError(field, !!findShownError(control));
    };
    // The injector is passed along because `join` may run outside an injection context.
    effect(mark, { injector });
  }
}
