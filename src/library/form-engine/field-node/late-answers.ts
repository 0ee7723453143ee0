import { Service, inject } from '@angular/core';
import { patience, withPatience } from '@sdk';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { ToastService } from '@library/kit/toast/toast.service';
import { FormService } from '../form/form-service';
import type { FieldNode } from './field-node';

/** Answers that are on their way into a form: a record for a scanned code, the place of the device. */
@Service({ autoProvided: false })
export class LateAnswers {
  private readonly formService = inject(FormService);
  private readonly toasts = inject(ToastService);
  private readonly text = injectText();
  /** The fields of those that actions no longer wait for. */
  private readonly overdue = new Set<FieldNode>();

  /** Actions wait for it, but not for ever. It may still come as long as the form is there. */
  async expect(node: FieldNode, coming: Promise<unknown>): Promise<void> {
    const end = coming.catch(() => undefined);
    const giveWay = () => this.overdue.add(node);
    await this.formService.hold(withPatience(() => end, { patience: patience.blocking }).catch(giveWay));
    await end;
    this.overdue.delete(node);
  }

  /** What is stored now goes without them. */
  leaveBehind(isStored: (node: FieldNode) => boolean = () => true): void {
    for (const node of [...this.overdue].filter(isStored)) {
      this.overdue.delete(node);
      this.tellOf(node);
    }
  }

  tellOf({ original: { label, identifier } }: FieldNode): void {
    const question = label || identifier;
    this.toasts.warning(this.text(CommonTK.LateAnswerMessage, { question }));
  }
}
