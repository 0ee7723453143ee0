import { AfterRenderRef, DestroyRef, Injector, afterNextRender, inject } from '@angular/core';
import { PatternUtil } from '@library/foundation/records/pattern-util';
import { ScopeManager } from '../scope/scope-manager';
import { WorkflowService } from '../workflow/workflow-service';
import { HostedField } from './hosted-field';

const patternUtil = new PatternUtil();

/** The one gate through which a field's rules write into the record. */
export class ComputedWriter {
  private readonly injector = inject(Injector);
  private readonly destroyRef = inject(DestroyRef);
  private readonly scopeManager = inject(ScopeManager);
  private readonly workflow = inject(WorkflowService);
  private pending?: AfterRenderRef;

  constructor(
    private readonly host: HostedField,
    private readonly isHidden: () => boolean,
  ) {}

  /** Not in print, in a closed section or in the record of a past action, and not where nobody sees it. */
  mayWrite(): boolean {
    return (
      !this.destroyRef.destroyed &&
      !this.isHidden() &&
      !this.scopeManager.holdsPastAction &&
      this.workflow.isOpen(this.host.field)
    );
  }

  write(value: unknown): void {
    if (this.mayWrite() && !this.holds(value)) this.host.setValue(value);
  }

  /** Waits until the inputs are drawn; of several values only the last is written. */
  writeLater(value: unknown, isWanted: () => boolean, onWritten: () => void): void {
    this.pending?.destroy();
    const { component } = this.host;
    const write = (value: unknown) => {
      if (this.holds(value) || !isWanted()) return;
      this.write(value);
      onWritten();
    };
    const takeOver = () => {
      if (!component.takeComputed) write(value);
      else if (isWanted()) component.takeComputed(value, write);
    };
    if (component.takeComputed || !this.holds(value))
      this.pending = afterNextRender(takeOver, { injector: this.injector });
  }

  /** Null and absent are the same to a form. */
  private holds(value: unknown): boolean {
    return patternUtil.isEqual(value ?? null, this.host.content ?? null);
  }
}
