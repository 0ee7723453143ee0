import { NgComponentOutlet } from '@angular/common';
import { Component, DestroyRef, inject, signal, viewChild } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { EditedDataService } from '@app/core/edited-data/edited-data-service';
import { ShellService } from '@app/core/shell/shell-service';
import { ErrorType, KnRequestError, ensureKnRequestError } from '@sdk';
import { ErrorMessage } from '../error-message/error-message';
import { Home } from '../home/home';
import { ShellNavigationService } from '../navigation/navigation-service';
import { ContentComponentFactory } from './content-component-factory';
import { ContentDetailsService } from './content-details-service';
import { ContentScreen } from './content-screen';
import { ContentSkeleton } from './content-skeleton/content-skeleton';
import { findContentTarget } from './content-target';

/** Stands at every address of published content and shows the screen that belongs there. */
@Component({
  selector: 'kh-content-node',
  imports: [ContentSkeleton, ErrorMessage, Home, NgComponentOutlet],
  template: `
    @if (screen(); as screen) {
      <ng-container *ngComponentOutlet="screen.component; inputs: screen.inputs" />
    } @else if (failure(); as failure) {
      @if (isHome) {
        <kv-home />
      } @else {
        <kh-error-message [error]="failure" [message]="failure.message" />
      }
    } @else {
      <kh-content-skeleton animate.leave="leaving" />
    }
  `,
  styleUrl: './content-node.css',
})
export class ContentNode {
  private readonly route = inject(ActivatedRoute).snapshot;
  private readonly navigation = inject(ShellNavigationService);
  private readonly factory = inject(ContentComponentFactory);
  private readonly details = inject(ContentDetailsService);
  private readonly shell = inject(ShellService);
  private readonly editedData = inject(EditedDataService);
  private readonly destroyRef = inject(DestroyRef);

  /**
   * Content inside other content belongs to no node of its own. The navigation's current node may still be that of
   * the page before.
   */
  private readonly node = inject(ContentNode, { skipSelf: true, optional: true })
    ? null
    : this.navigation.getNodeFromSnapshot(inject(Router).routerState.snapshot);
  protected readonly isHome = this.node?.nodeId === '0';
  protected readonly screen = signal<ContentScreen | undefined>(undefined);
  protected readonly failure = signal<KnRequestError | undefined>(undefined);
  private readonly outlet = viewChild(NgComponentOutlet);

  constructor() {
    void this.open();
  }

  /** Whether leaving would lose something. */
  get edited(): boolean {
    const screen = this.outlet()?.componentInstance as object | null | undefined;
    return !!screen && this.editedData.getEditedStatus(screen);
  }

  private async open(): Promise<void> {
    try {
      const screen = await this.load();
      // The user has gone on meanwhile: the title is another screen's.
      if (this.destroyRef.destroyed) return;
      this.screen.set(screen);
      if (!this.node?.nodeId) this.shell.setTitle(screen.inputs.title);
    } catch (error) {
      if (!this.isHome) console.warn(error);
      this.failure.set(ensureKnRequestError(error));
    }
  }

  private async load(): Promise<ContentScreen> {
    const { node, isHome } = this;
    if (node && !isHome && !this.navigation.getNodeAccessInfo(node)?.matchACLs) {
      throw new KnRequestError('', ErrorType.Unauthorized);
    }
    const { type, ...options } = findContentTarget(this.route, node);
    const known = type ?? (options.identifier && (await this.details.getContentType(options.identifier)));
    if (!known) throw new KnRequestError('', ErrorType.NotFound);
    return this.factory.create(known, options);
  }
}
