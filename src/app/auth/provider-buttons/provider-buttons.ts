/*
 * Shows a sign-in button for each given provider, and a label above it where the provider has one,
 * tied to the button as its description through the provider's id. A click hands the provider to
 * `ProviderSignIn`, whose one `inProgress` signal disables all these buttons together while a
 * sign-in is starting.
 */
import { Component, inject, input } from '@angular/core';
import { DisplayedAuthProvider } from '@app/core/session/sso-service';
import { ProviderSignIn } from '../provider-sign-in';

/** One button for each identity provider. */
@Component({
  selector: 'kv-provider-buttons',
  template: `
    @for (provider of providers(); track provider.id) {
      @if (provider.providerLoginLabel) {
        <p class="option-label" [id]="'provider-' + provider.id">{{ provider.providerLoginLabel }}</p>
      }
      <button
        type="button"
        class="kn-button secondary option"
        [attr.aria-describedby]="provider.providerLoginLabel ? 'provider-' + provider.id : null"
        [disabled]="signIn.inProgress()"
        (click)="signIn.start(provider)"
      >
        <img [src]="provider.loginIcon" alt="" />
        {{ provider.loginLabel }}
      </button>
    }
  `,
  styleUrls: ['../option-buttons.css', './provider-buttons.css'],
})
export class ProviderButtons {
  readonly providers = input.required<DisplayedAuthProvider[]>();

  protected readonly signIn = inject(ProviderSignIn);
}
