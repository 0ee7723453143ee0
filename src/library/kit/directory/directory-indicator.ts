import { Component, computed, inject, input } from '@angular/core';
import { ExpanderButton } from '../expander-button/expander-button';
import { Icon } from '../icon/icon';
import { Directory } from './directory';
import type { DirectoryRenderInfo } from './directory-root';

let labels = 0;

/**
 * Draws the place of a row in its tree: the lines that lead to it, its icon and its label. Its class `light` pales
 * the lines.
 */
@Component({
  selector: 'kn-directory-indicator',
  imports: [ExpanderButton, Icon],
  template: `
    @if (row?.info()?.hasChildren) {
      <kn-expander-button
        [headingId]="label() && labelId"
        [isExpanded]="row!.isOpen()"
        (click)="$event.stopPropagation(); row!.toggle()"
      />
    }
    @for (lines of cells(); track $index) {
      <span class="indicator {{ lines }}">
        @if ($last) {
          <kn-icon [name]="icon()" />
        }
      </span>
    }
    @if (label()) {
      <span class="label" [id]="labelId">{{ label() }}</span>
    }
    <ng-content />
  `,
  styleUrl: './directory-indicator.css',
})
export class DirectoryIndicator {
  readonly icon = input('folder');
  readonly label = input<string>();

  protected readonly labelId = `kn-directory-label-${++labels}`;
  protected readonly row = inject(Directory, { optional: true });
  /** One for each level down to this row, each with the lines that pass through it. */
  protected readonly cells = computed(() => {
    const info = this.row?.info();
    return info
      ? [...linesAbove(info), info.hasChildren && this.row!.isOpen() ? 'vertical-bottom' : '']
      : [''];
  });

  constructor() {
    if (!this.row) console.warn('DirectoryIndicator: Directory not provided');
  }
}

function linesAbove({ parentRenderInfo: parent, isLastChild }: DirectoryRenderInfo): string[] {
  if (!parent) return [];
  const elbow = `horizontal-line ${isLastChild ? 'vertical-top' : 'vertical'}`;
  return [...linesPast(parent), elbow];
}

/** Where more siblings of an ancestor follow, their line passes this row. */
function linesPast({ parentRenderInfo: parent, isLastChild }: DirectoryRenderInfo): string[] {
  return parent ? [...linesPast(parent), isLastChild ? '' : 'vertical'] : [];
}
