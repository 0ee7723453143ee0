import { Directive, computed, effect, inject, input } from '@angular/core';
import { DirectoryRoot } from './directory-root';

/** The row of one node, inside a `knDirectoryRoot`. Rows below a closed one hide. */
@Directive({
  selector: '[knDirectory], [knFile]',
  host: { '[style.display]': 'isVisible() ? null : "none"' },
})
export class Directory {
  readonly item = input.required<object>();
  /** Opens or closes the row; without it the row stays as the user left it, open at first. */
  readonly expanded = input<boolean>();
  readonly visible = input(true);

  readonly info = computed(() => this.root.getInfo(this.item()));
  readonly isOpen = computed(() => this.state().isOpen());

  protected readonly isVisible = computed(() => this.root.isVisible(this.info()));
  private readonly root = inject(DirectoryRoot);
  private readonly state = computed(() => this.root.stateOf(this.item()));

  constructor() {
    effect(() => this.state().isOpen.update((isOpen) => this.expanded() ?? isOpen));
    effect(() => this.state().isShown.set(this.visible()));
  }

  toggle(): void {
    this.state().isOpen.update((isOpen) => !isOpen);
  }
}
