/*
 * Puts a `MutationObserver` on the host element after the first render and turns each batch of its
 * records into one emitted report. The observer stops when the directive is destroyed.
 */
import { DestroyRef, Directive, ElementRef, afterNextRender, inject, input, output } from '@angular/core';

export interface MutationsReport {
  /**
   * Nodes of any kind, text included, in the order of the records. One that came and went within a
   * batch is in both lists.
   */
  addedElements: Node[];
  removedElements: Node[];
  mutationRecords: MutationRecord[];
}

/** Tells what changes in the page below its host, one report for each batch of changes. */
@Directive({ selector: '[domObserver]' })
export class DomObserver {
  readonly mutationsConfig = input<MutationObserverInit>({
    childList: true,
    attributes: true,
    subtree: true,
  });
  readonly mutations = output<MutationsReport>();

  constructor() {
    const host: HTMLElement = inject(ElementRef).nativeElement;
    const observer = new MutationObserver((records) => this.mutations.emit(toReport(records)));
    // The configuration is read here once, so a later change of the input doesn't reach the
    // running observer.
    afterNextRender(() => observer.observe(host, this.mutationsConfig()));
    inject(DestroyRef).onDestroy(() => observer.disconnect());
  }
}

const toReport = (mutationRecords: MutationRecord[]): MutationsReport => ({
  addedElements: mutationRecords.flatMap(({ addedNodes }) => [...addedNodes]),
  removedElements: mutationRecords.flatMap(({ removedNodes }) => [...removedNodes]),
  mutationRecords,
});
