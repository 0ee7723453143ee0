import { inject } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { ErrorService } from '@app/core/errors/error-service';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { MessageAction } from '@library/kit/message/message';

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

/** Why a link opens nothing, and what can be done then. */
export interface LinkError {
  message: string;
  actions?: MessageAction[];
}

/** Without a failure the link is not whole. */
export function injectLinkErrors(invalid: string): (retry: () => void, failure?: unknown) => LinkError {
  const [errors, router, text] = [inject(ErrorService), inject(Router), injectText()];
  return (retry, failure) => {
    const delay = errors.explainDelay(failure);
    // Mostly it has been used, by somebody who can sign in since.
    const signIn = () => void router.navigateByUrl('/', { replaceUrl: true });
    const [label, action] = delay ? [SharedTermsTK.ActionRetry, retry] : [SharedTermsTK.ActionLogin, signIn];
    return {
      message: delay ?? text(invalid),
      actions: [{ label: text(label), type: 'secondary', action }],
    };
  };
}
