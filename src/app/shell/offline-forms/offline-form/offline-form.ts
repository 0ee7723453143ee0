import { Component, computed, effect, inject, input, signal } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { ErrorMessage } from '@app/content/error-message/error-message';
import { RecordForm } from '@app/content/forms/record-form/record-form';
import { RecordLife } from '@app/content/forms/record-life/record-life';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { EditedData } from '@app/core/edited-data/edited-data';
import { ErrorService } from '@app/core/errors/error-service';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { Breadcrumbs } from '@library/kit/breadcrumbs/breadcrumbs';

/** A submission that waits on the device, to be looked at and changed. */
@Component({
  selector: 'kv-offline-form',
  imports: [Breadcrumbs, ErrorMessage, RecordForm],
  templateUrl: './offline-form.html',
  styles: ':host { display: block; }',
  providers: [RecordLife],
  host: { class: 'kn-fills' },
})
export class OfflineForm extends EditedData {
  /** Of the entry; from the address. */
  readonly key = input.required<string>();

  protected readonly life = inject(RecordLife);
  private readonly errors = inject(ErrorService);
  private readonly text = injectText();
  private readonly router = inject(Router);
  private readonly route = inject(ActivatedRoute);

  protected readonly error = signal<string | undefined>(undefined);
  protected readonly breadcrumbs = computed(() => [
    { name: this.text(VeldraTK.OfflineFormsTitle), urlSegments: ['..'] },
    { name: this.life.definition()?.label ?? '' },
  ]);

  constructor() {
    super();
    effect(() => void this.load(this.key()));
  }

  protected back(): void {
    void this.router.navigate(['..'], { relativeTo: this.route });
  }

  private async load(key: string): Promise<void> {
    this.error.set(undefined);
    try {
      await this.life.startQueued(key);
    } catch (error) {
      this.error.set(this.errors.createError(this.errors.offlineFormLoadErrorMessage, error).message);
    }
  }
}
