import { Component, inject, signal } from '@angular/core';
import { ModalPosition, ModalSize } from '@library/foundation/modal/modal-config';
import { ModalRuntime } from '@library/foundation/modal/modal-runtime';
import { ModalService } from '@library/foundation/modal/modal.service';

@Component({
  selector: 'kv-sample-modal',
  template: `
    <header class="kn-app-bar"><h2>A modal</h2></header>
    <div style="padding: 1rem">
      <p>Its content</p>
      <button type="button" class="kn-button" (click)="runtime.close('done')">Done</button>
      <button type="button" class="kn-button tertiary" (click)="ask()">Ask</button>
    </div>
  `,
  host: { class: 'kn-form-card' },
})
export class SampleModal {
  protected readonly runtime = inject(ModalRuntime);
  private readonly modals = inject(ModalService);

  protected ask(): void {
    void this.modals.openConfirm();
  }
}

@Component({
  selector: 'kv-modals-exhibit',
  template: `
    <section>
      <h2>Centred</h2>
      @for (size of sizes; track size) {
        <button type="button" class="kn-button secondary" (click)="open(size)">{{ size }}</button>
      }
      <button type="button" class="kn-button secondary" (click)="confirm()">Confirm</button>
      <button type="button" class="kn-button secondary" (click)="alert()">Alert</button>
    </section>
    <section>
      <h2>Anchored</h2>
      <button type="button" class="kn-button secondary" (click)="anchor($event)">By a click</button>
      <input aria-label="By focus" placeholder="By focus" (focus)="anchor($event)" />
    </section>
    <output>{{ result() }}</output>
  `,
  styleUrl: './exhibit.css',
})
export class ModalsExhibit {
  private readonly modals = inject(ModalService);
  protected readonly sizes = [ModalSize.Fit, ModalSize.Medium, ModalSize.Large, ModalSize.FullScreen];
  protected readonly result = signal('');

  protected open(display: ModalSize): void {
    this.show(this.modals.open(SampleModal, { display }));
  }

  protected confirm(): void {
    this.show(this.modals.openConfirm({ message: 'Delete **12 photos**? They are not uploaded yet.' }));
  }

  protected alert(): void {
    this.show(this.modals.openAlert({ message: 'The report was *refused*.' }));
  }

  protected anchor(event: Event): void {
    const position = {
      target: event.target as Element,
      alignmentX: ModalPosition.Left,
      alignmentY: ModalPosition.Bottom,
    };
    this.show(this.modals.openAnchor(SampleModal, event, position));
  }

  private show(result: Promise<unknown>): void {
    void result.then((value) => this.result.set(String(value)));
  }
}
