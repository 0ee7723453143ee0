import { DestroyRef, Directive, ElementRef, Injector, inject, signal } from '@angular/core';
import { KnControlGroup } from '@library/controls/kn-control-group';
import { isValidOnceSettled } from '@library/user-provisioning/valid-once-settled';
import { EditedData } from './edited-data/edited-data';
import { goToFirstError } from './first-error';
import { returnFocus } from './return-focus';

/** The base of a screen with a form that sends once what is right, and leads to what is wrong. */
@Directive()
export abstract class SendingForm extends EditedData {
  protected readonly destroyRef = inject(DestroyRef);
  private readonly page: HTMLElement = inject(ElementRef).nativeElement;
  private readonly injector = inject(Injector);

  protected readonly busy = signal(false);
  /** What is typed while the record is on its way would be lost. */
  protected readonly sending = signal(false);

  /** Tells the user what has not been done. */
  protected abstract fail(error: unknown): void | Promise<void>;

  protected async submit(
    group: KnControlGroup,
    send: () => Promise<void>,
    confirm = () => Promise.resolve(true),
  ): Promise<void> {
    if (this.busy()) return;
    const pressed = document.activeElement;
    group.setSubmitted();
    this.busy.set(true);
    try {
      const isValid = await isValidOnceSettled(group);
      // Whoever left during the check was told that nothing would be saved.
      if (this.destroyRef.destroyed) return;
      if (!isValid) return goToFirstError(this.page, this.injector);
      if (!(await confirm())) return returnFocus(pressed, this.page, this.injector);
      this.sending.set(true);
      await this.editedData.followSave(send());
    } catch (error) {
      if (!this.destroyRef.destroyed) await this.fail(error);
      if (!this.destroyRef.destroyed) returnFocus(pressed, this.page, this.injector);
    } finally {
      this.busy.set(false);
      this.sending.set(false);
    }
  }
}
