import { PatternUtil } from '@library/foundation/records/pattern-util';
import { ScopeManager } from '../scope/scope-manager';
import { WorkflowService } from '../workflow/workflow-service';
import { HostedField } from './hosted-field';

const patternUtil = new PatternUtil();

/**
 * The one gate through which a field's answers come into the record, whether its rules compute them or its input
 * reports them: an upload, a position or a scan may arrive when the question is no longer asked.
 */
export class RecordGate {
  constructor(
    private readonly host: HostedField,
    private readonly scopeManager: ScopeManager,
    private readonly workflow: WorkflowService,
    /** Whether the form still asks for the field. */
    private readonly isAsked: () => boolean,
  ) {}

  /** Not in print, in a closed section or in the record of a past action. */
  get isOpen(): boolean {
    return this.isAsked() && !this.scopeManager.holdsPastAction && this.workflow.isOpen(this.host.field);
  }

  /** Takes what the rules computed. */
  write(value: unknown): boolean {
    if (!this.isOpen || this.holds(value)) return false;
    this.host.setValue(value);
    return true;
  }

  /** Takes what the input reports, or has it show the record's value again. */
  answer(value: unknown): boolean {
    const { host, isOpen } = this;
    if (isOpen) host.answer(value);
    else if (!this.holds(value)) host.restore();
    return isOpen;
  }

  /** Null and absent are the same to a form. */
  private holds(value: unknown): boolean {
    return patternUtil.isEqual(value ?? null, this.host.content ?? null);
  }
}
