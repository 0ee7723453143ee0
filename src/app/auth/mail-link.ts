import { inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';

/** A link from an e-mail, which stands for the user whom it was sent to. */
export interface MailLink {
  tenant: string;
  token: string;
}

/** The one that has opened the screen, if it is whole. */
export function openingMailLink(): MailLink | undefined {
  const { tenant, token } = inject(ActivatedRoute).snapshot.queryParams as Partial<MailLink>;
  return tenant && token ? { tenant, token } : undefined;
}
