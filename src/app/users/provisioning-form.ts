import { DestroyRef, Directive, ElementRef, Injector, inject, signal } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { EditedData } from '@app/core/edited-data/edited-data';
import { goToFirstError } from '@app/core/first-error';
import { returnFocus } from '@app/core/return-focus';
import { KnControlGroup } from '@library/controls/kn-control-group';
import { TableContainerManager } from '@library/filters-tables/container/table-container-manager';
import { isValidOnceSettled } from '@library/user-provisioning/valid-once-settled';

/** The base of the forms of users and companies: they send once what is right, and lead back to their table. */
@Directive()
export abstract class ProvisioningForm extends EditedData {
  protected readonly table = inject(TableContainerManager, { optional: true });
  protected readonly destroyRef = inject(DestroyRef);
  private readonly router = inject(Router);
  private readonly route = inject(ActivatedRoute);
  private readonly page: HTMLElement = inject(ElementRef).nativeElement;
  private readonly injector = inject(Injector);

  protected readonly busy = signal(false);
  /** What is typed while the record is on its way would be lost. */
  protected readonly sending = signal(false);
  protected readonly wayBack: string = '..';

  /** Tells the user that nothing was saved. */
  protected abstract fail(error: unknown): void;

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
      const sent = send();
      this.editedData.followSave(sent);
      await sent;
    } catch (error) {
      if (this.destroyRef.destroyed) return;
      this.fail(error);
      returnFocus(pressed, this.page, this.injector);
    } finally {
      this.busy.set(false);
      this.sending.set(false);
    }
  }

  protected back(isSaved = false): void {
    if (isSaved) this.edited = false;
    // Whoever has waited for the save to go elsewhere does so now.
    if (this.destroyRef.destroyed || this.router.currentNavigation()) return;
    void this.router.navigate([this.wayBack], { relativeTo: this.route });
  }
}
