import { AfterRenderRef, DestroyRef, Injector, afterNextRender, inject, signal } from '@angular/core';

export interface Member {
  readonly element: Element;
}

/**
 * The steps, tabs or pages of a container, in the order of the page. They join by themselves, so they may stand
 * anywhere inside it, come late and go early.
 */
export class Members<Type extends Member> {
  private readonly injector = inject(Injector);
  private readonly joined = signal<readonly Type[]>([], { equal: isSame });
  private ordering?: AfterRenderRef;

  readonly list = this.joined.asReadonly();

  /** Called by the member while it is created; it leaves when it is destroyed. */
  join(member: Type): void {
    this.joined.update((members) => [...members, member]);
    inject(DestroyRef).onDestroy(() =>
      this.joined.update((members) => members.filter((other) => other !== member)),
    );
    // Nobody has a place in the page while it is created.
    this.ordering ??= afterNextRender({ earlyRead: () => this.order() }, { injector: this.injector });
  }

  private order(): void {
    this.ordering = undefined;
    this.joined.update((members) => members.toSorted(byPlace));
  }
}

function byPlace({ element }: Member, { element: other }: Member): number {
  return element.compareDocumentPosition(other) & Node.DOCUMENT_POSITION_FOLLOWING ? -1 : 1;
}

function isSame<Item>(items: readonly Item[], others: readonly Item[]): boolean {
  return items.length === others.length && items.every((item, index) => item === others[index]);
}
