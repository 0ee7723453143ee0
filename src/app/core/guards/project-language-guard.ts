/*
 * Compares the stored language with those that the project and the application share. If they
 * don't fit, it changes the language by itself or through a dialog, or leads back to the choice of
 * projects.
 */
import { Location } from '@angular/common';
import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { FeatureFlagService } from '@library/foundation/feature-flag-service';
import { ModalService } from '@library/kit/modal/modal.service';
import { StoredContext } from '../context/stored-context';
import { ShellTK } from '../dictionaries/shell';
import { Restart } from '../restart/restart';
import { projectsSegment, signInSegment } from '../route-segments';
import { Authentication } from '../session/auth-service';
import { TranslationsService } from '../translations/translations-service';

/** Sees to it that the application speaks a language of the project. */
export const projectLanguageGuard: CanActivateFn = async () => {
  // Everything is injected, and the way back prepared, before the first await, after which inject
  // would throw.
  const auth = inject(Authentication);
  const context = inject(StoredContext);
  const flags = inject(FeatureFlagService);
  const modals = inject(ModalService);
  const text = injectText();
  const translations = inject(TranslationsService);
  const [location, restart] = [inject(Location), inject(Restart)];
  const chooseProject = inject(Router).createUrlTree(['/', signInSegment, projectsSegment]);

  if (!context.project) return chooseProject;
  const languages = translations.availableProjectLanguages(context.project);
  if (!languages.length) {
    await modals.openAlert({
      title: text(ShellTK.NoLanguageAvailableTitle),
      message: text(ShellTK.NoLanguageAvailableMessage),
    });
    if (auth.allowedProjects.length > 1) return chooseProject;
    // The only project would be opened again at once.
    await auth.logout();
    return false;
  }

  // Without a stored language there is nothing that could clash with the project.
  if (!context.language || languages.includes(context.language)) return true;
  if (!(await flags.isEnabled('translations'))) {
    // Nothing would change, and no page would start anew.
    if (languages[0] === translations.currentLanguage) return true;
    // The first language is taken without a question: with it and de on offer and en spoken, it
    // becomes it. The navigation is cancelled.
    await translations.use(languages[0]);
    return false;
  }

  // Imported only here, so that the dialog is loaded when somebody needs it.
  const { ChangeLanguageModal } = await import('../translations/change-language-modal/change-language-modal');
  if (await modals.openFit(ChangeLanguageModal, { languages, guard: true, reload: false }, { guard: true })) {
    await restart.forUser(() => location.replaceState('/'));
    return true;
  }
  console.warn('ProjectLanguageGuard: No language selected, redirecting to projects');
  // Were the project kept, the next visit would lead into the same dialog; without it
  // mainAreaGuard asks for a project first.
  context.project = null;
  return chooseProject;
};
