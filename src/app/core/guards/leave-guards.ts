import { inject } from '@angular/core';
import { CanDeactivateFn } from '@angular/router';
import { DialogsService } from '../dialogs-service';
import { EditedDataService } from '../edited-data/edited-data-service';
import { PageHistory } from '../page-history';
import { Authentication } from '../session/auth-service';

/** Asks before unsaved changes get lost: those of the screen, or of the one that it hosts. */
export const unsavedChangesGuard: CanDeactivateFn<{ edited?: boolean } | null> = (screen) => {
  const [editedData, dialogs] = [inject(EditedDataService), inject(DialogsService)];
  const isEdited = () => !!screen && (screen.edited || editedData.getEditedStatus(screen));
  if (!isEdited()) return true;
  return editedData.waitForSaves().then(() => !isEdited() || dialogs.confirmLeaveWithoutSaving());
};

/** The way back from the first signed-in screen would lead to the sign-in area. */
export const backNavigationGuard: CanDeactivateFn<unknown> = () =>
  inject(PageHistory).target === undefined || !inject(Authentication).isAuthenticated;
