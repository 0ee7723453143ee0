import { inject, signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { ErrorType, ensureKnError, isDictionary } from '@sdk';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { MessageLevelClasses } from '@library/foundation/forms/field-classes';
import { MessageAction } from '@library/kit/message/message';
import { MessageLevel } from '@library/foundation/message-level';
import { CssClasses, FieldTypeComponent } from './field-type-component';

export interface FieldWarningMessage {
  level: MessageLevel.Warning | MessageLevel.Error;
  /** Plain text: it may come from a server. */
  text: string;
  actions: MessageAction[];
}

/** Failures that may be over at the next try. */
const passingErrors = [ErrorType.Connection, ErrorType.Server, ErrorType.Unknown];

/** What the field's host shows below it when its data source fails. */
export class FieldWarning {
  private readonly current = signal<FieldWarningMessage | null>(null);
  readonly message = this.current.asReadonly();

  constructor(
    private readonly component: FieldTypeComponent,
    private readonly translate = inject(TranslateService),
  ) {}

  create(failure: unknown): void {
    const { message, type, data } = ensureKnError(failure);
    // What the form has not filled in yet is no error of the source.
    const isWarning = isDictionary(data) && !!data['formError'];
    const level = isWarning ? MessageLevel.Warning : MessageLevel.Error;
    const canRetry = this.component.retry && passingErrors.includes(type);
    const actions = canRetry ? [this.retryAction()] : [];
    this.current.set({ level, text: message, actions });
    this.markComponent(MessageLevelClasses[level]);
  }

  destroy(): void {
    if (!this.current()) return;
    this.current.set(null);
    this.markComponent();
  }

  private retryAction(): MessageAction {
    const label = this.translate.instant(SharedTermsTK.ActionRetry);
    return { label, action: () => this.component.retry?.() };
  }

  private markComponent(marker?: string): void {
    const others = toList(this.component.cssClass).filter((name) => !markers.includes(name));
    this.component.cssClass = marker ? [...others, marker] : others;
  }
}

const markers = Object.values(MessageLevelClasses);

const toList = (classes: CssClasses | undefined): string[] =>
  Array.isArray(classes) ? classes : (classes?.split(' ').filter(Boolean) ?? []);
