/*
 * Asks for its flag once, on initialisation, and adds the template after the answer; a later
 * change of the name or the flags alters nothing.
 */
import { DestroyRef, Directive, OnInit, TemplateRef, ViewContainerRef, inject, input } from '@angular/core';
import { FeatureFlagService } from './feature-flag-service';

/** Shows its template where the feature of that name is on. */
@Directive({ selector: '[knFeatureFlag]' })
export class FeatureFlag implements OnInit {
  readonly knFeatureFlag = input.required<string>();

  private readonly flags = inject(FeatureFlagService);
  private readonly template = inject(TemplateRef);
  private readonly place = inject(ViewContainerRef);
  private readonly destroyRef = inject(DestroyRef);

  ngOnInit(): void {
    void this.show();
  }

  private async show(): Promise<void> {
    const isOn = await this.flags.isEnabled(this.knFeatureFlag());
    // The directive may be destroyed while the answer is awaited, and its container can then take
    // no view.
    if (isOn && !this.destroyRef.destroyed) this.place.createEmbeddedView(this.template);
  }
}
