/*
 * Makes an error out of the type it is given and decides on the way on from there. After a
 * connection error it offers another try, and makes it unasked once the project structure is
 * published; after other errors it offers the way home. Both choices hang on isOutOfReach, so the
 * two are not offered together.
 */
import { Location } from '@angular/common';
import { Component, computed, effect, inject, input } from '@angular/core';
import { Router } from '@angular/router';
import { ShellTK } from '@app/core/dictionaries/shell';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { ErrorType, KnRequestError, isValueOfNumberEnumType } from '@sdk';
import { ProjectStructure } from '../navigation/project-structure';
import { ErrorMessage } from './error-message';

const isErrorType = isValueOfNumberEnumType<ErrorType>(ErrorType);

/** Where guards lead who may not go on. An address says only what kind of error it is, never its words. */
@Component({
  selector: 'kh-error-page',
  imports: [ErrorMessage],
  template: `
    <kh-error-message [error]="error()" [retry]="isOutOfReach() ? retry : undefined" [ways]="ways()" />
  `,
})
export class ErrorPage {
  /**
   * Text or number, since both are turned into text and then parsed.
   */
  readonly type = input<string | ErrorType>();

  private readonly location = inject(Location);
  private readonly router = inject(Router);

  protected readonly error = computed(() => {
    // A missing type becomes the text "undefined" and then NaN, which is no error type and ends as
    // Unknown, like a number outside the enum.
    const type = parseInt(String(this.type()), 10);
    return new KnRequestError('', isErrorType(type) ? type : ErrorType.Unknown);
  });
  protected readonly isOutOfReach = computed(() => this.error().type === ErrorType.Connection);
  /**
   * The way home is a field declared further down. That works because a computed value is first
   * worked out when it is read, after construction.
   */
  protected readonly ways = computed(() => (this.isOutOfReach() ? [] : [this.toHome]));
  private readonly toHome = {
    label: injectText()(ShellTK.ContentNodeHomePageTitle),
    action: () => void this.router.navigateByUrl('/'),
  };
  /** The browser still shows the address that did not open. */
  protected readonly retry = () =>
    void this.router.navigateByUrl(this.location.path(true), { replaceUrl: true });

  constructor() {
    const { state } = inject(ProjectStructure);
    effect(() => {
      // The effect runs again when either signal changes, so it does not matter whether the error
      // or the structure comes first. The retry replaces the entry in the browser's history
      // instead of adding one.
      if (this.isOutOfReach() && state() === 'published') this.retry();
    });
  }
}
