import { Service, inject } from '@angular/core';
import { Router } from '@angular/router';
import { ShellNavigationService } from '@app/content/navigation/navigation-service';
import { ShellService } from '@app/core/shell/shell-service';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { StructureNode } from '@sdk';

/** Names the page that is shown, until its screen knows better. */
@Service()
export class PageTitle {
  private readonly navigation = inject(ShellNavigationService);
  private readonly router = inject(Router);
  private readonly shell = inject(ShellService);
  private readonly text = injectText();
  private path?: string;
  private node: StructureNode | null = null;

  follow(): void {
    this.navigation.navigationEnd.subscribe((node) => this.show(node));
    this.navigation.changes.subscribe((node) => this.rename(node));
  }

  private show(node: StructureNode | null): void {
    // The same page: its screen stays, and so does the title that the screen gave it.
    const path = this.router.url.replace(/;[^/?]*/g, '');
    if (path === this.path) return;
    this.path = path;
    this.node = node;
    this.shell.setTitle(node?.nodeId ? node.name : this.findRouteTitle());
  }

  /** The navigation may be published anew while the page is shown. */
  private rename(node: StructureNode | null): void {
    const { node: former, shell } = this;
    if (!node?.nodeId || node.nodeId !== former?.nodeId || shell.title !== former.name) return;
    this.node = node;
    shell.setTitle(node.name);
  }

  /** The innermost route knows best. */
  private findRouteTitle(): string | undefined {
    let title: string | undefined;
    for (let route = this.router.routerState.snapshot.root.firstChild; route; route = route.firstChild) {
      const { titleTranslationKey: key, titleParams } = route.data;
      if (key) title = this.text(key, titleParams);
    }
    return title;
  }
}
