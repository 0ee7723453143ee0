import type { ModalConfig } from './modal-config';
import type { ModalService } from './modal.service';

/** How the component inside a modal reports to its opener. */
export class ModalRuntime<Result = unknown, Report = unknown> {
  constructor(
    private readonly modals: ModalService,
    private readonly config: ModalConfig,
  ) {}

  close(result?: Result): void {
    this.config.done(result);
    this.modals.close(this.config);
  }

  update(value: Report): void {
    this.config.update?.(value);
  }
}
