import { inject, signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { ErrorType, ensureKnError, isDictionary } from '@sdk';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { MessageLevelClasses } from '@library/foundation/forms/field-classes';
import { MessageLevel } from '@library/foundation/message-level';
import { CssClasses, FieldTypeComponent } from './field-type-component';

export interface FieldWarningMessage {
  level: MessageLevel.Warning | MessageLevel.Error;
  /** Plain text: it may come from a server. */
  text: string;
  action?: { label: string; action: () => void };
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
    const { component } = this;
    const canRetry = component.retry && passingErrors.includes(type);
    const label = canRetry ? this.translate.instant(SharedTermsTK.ActionRetry) : '';
    this.current.set({
      level,
      text: message,
      action: canRetry ? { label, action: () => component.retry?.() } : undefined,
    });
    this.markComponent(MessageLevelClasses[level]);
  }

  destroy(): void {
    if (!this.current()) return;
    this.current.set(null);
    this.markComponent();
  }

  private markComponent(marker?: string): void {
    const others = toList(this.component.cssClass).filter((name) => !markers.includes(name));
    this.component.cssClass = marker ? [...others, marker] : others;
  }
}

const markers = Object.values(MessageLevelClasses);

const toList = (classes: CssClasses | undefined): string[] =>
  Array.isArray(classes) ? classes : (classes?.split(' ').filter(Boolean) ?? []);
