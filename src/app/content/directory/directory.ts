/*
 * Derives from a compound what the template of the landing page needs: the address of a logo and a
 * flat list of cards. Both are computed from the required input, so a new compound renews them.
 * Whether a button becomes a card at all, and where it leads, is settled by findCardTarget with
 * the router and the navigation; label and picture are added here.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, input } from '@angular/core';
import { Router, RouterLink } from '@angular/router';
import { Authentication } from '@app/core/session/auth-service';
import { Picture } from '@library/content-display/picture/picture';
import { MarkdownRenderer } from '@library/kit/markdown/markdown-renderer';
import { Panel } from '@library/kit/panel/panel';
import { Compound, Image, PublishedContent } from '@sdk';
import { Adornment } from '../adornment';
import { KeptPlace } from '../kept-place';
import { ShellNavigationService } from '../navigation/navigation-service';
import { DirectoryButton, findCardTarget } from './directory-card';

interface DirectoryContent extends Compound {
  icon?: Image[];
  /** Markdown. */
  description?: string;
  /**
   * Entries may be null, and the cards pass over them.
   */
  buttons?: (DirectoryButton | null)[];
}

/** A landing page: a logo, a text, and cards that lead on. */
@Component({
  selector: 'kv-directory-template',
  imports: [Adornment, KeptPlace, MarkdownRenderer, NgTemplateOutlet, Panel, Picture, RouterLink],
  templateUrl: './directory.html',
  styleUrls: ['../cards.css', './directory.css'],
})
export class Directory {
  readonly compound = input.required<DirectoryContent>();

  private readonly content = inject(PublishedContent);
  private readonly navigation = inject(ShellNavigationService);
  private readonly router = inject(Router);
  private readonly auth = inject(Authentication);

  protected readonly logo = computed(() => {
    // Only the first image counts. Without one the logo is undefined and no address is built.
    const [image] = this.compound().icon ?? [];
    return image && this.content.buildImageUrl(image, { width: 600 });
  });
  /** Follows the user's permissions, which may come later. */
  protected readonly cards = computed(() =>
    (this.compound().buttons ?? []).flatMap((button) => {
      // A null button or one without a target becomes an empty list, which flatMap drops, so the
      // cards have no gaps. The target is spread last: a property of its own called label or
      // picture would win over that of the button.
      const target = button && findCardTarget(button, this.router, this.navigation);
      return target ? { label: button.label, picture: button.icon?.[0], ...target } : [];
    }),
  );

  protected logout(): void {
    // Nothing here waits for the end of the logout.
    void this.auth.logout({ askConfirmation: true });
  }
}
