/*
 * Opens modals in each size, anchored to an element, and as confirmations, alerts, choices and
 * viewers. Nearly all of them take the same path: a method asks the ModalService for a modal, gets
 * a promise, and passes it to one private method that prints the outcome. Maps are drawn as local
 * images by a provider that serves both the map on the page and the one in a modal.
 */
import { Component, inject, signal } from '@angular/core';
import { ConflictModal } from '@app/content/forms/conflict-modal/conflict-modal';
import { AttachmentLink } from '@library/kit/attachment-link/attachment-link';
import { Help } from '@library/kit/help/help';
import { LocationProvider } from '@library/foundation/location/location-provider';
import { ContentViewerLink } from '@library/kit/modal/content-modal/content-viewer-link';
import { MapViewerModal } from '@library/kit/modal/map-viewer-modal/map-viewer-modal';
import { ModalPosition, ModalSize } from '@library/kit/modal/modal-config';
import { Modal } from '@library/kit/modal/modal';
import { ModalService } from '@library/kit/modal/modal.service';
import { OptionsModal } from '@library/kit/modal/options-modal/options-modal';
import { StaticMap } from '@library/kit/static-map/static-map';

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
class SampleModal extends Modal<void, string> {
  /**
   * Lets the modal open another one on top of itself.
   */
  private readonly modals = inject(ModalService);

  protected ask(): void {
    // The answer is dropped; this modal stays open and its own result is not affected.
    void this.modals.openConfirm();
  }
}

/** Stands in for the maps service, which needs a key. */
const drawnMaps = {
  provide: LocationProvider,
  useValue: {
    // Builds the picture as a data URL, sized to the given rectangle and printing its input, such
    // as '-33.9, 151.2 at 12' for zoom 12. The SVG is not encoded, so its text must stay free of
    // '#', which would end the data and begin a fragment; the colour is a name for that reason to
    // hold.
    getMapUrl: (lat: number, lng: number, _marker: unknown, zoom: number, { width, height }: DOMRect) =>
      `data:image/svg+xml,<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"><rect width="100%" height="100%" fill="lightgrey"/><text x="20" y="40">${lat}, ${lng} at ${zoom}</text></svg>`,
  },
};

@Component({
  selector: 'kv-modals-exhibit',
  imports: [AttachmentLink, ContentViewerLink, Help, StaticMap],
  providers: [drawnMaps],
  template: `
    <section>
      <h2>Centred</h2>
      @for (size of sizes; track size) {
        <button type="button" class="kn-button secondary" (click)="open(size)">{{ size }}</button>
      }
      <button type="button" class="kn-button secondary" (click)="confirm()">Confirm</button>
      <button type="button" class="kn-button secondary" (click)="alert()">Alert</button>
      <button type="button" class="kn-button secondary" (click)="choose()">Options</button>
      <button type="button" class="kn-button secondary" (click)="resolveConflict()">Conflict</button>
    </section>
    <section>
      <h2>Anchored</h2>
      <button type="button" class="kn-button secondary" (click)="anchor($event)">By a click</button>
      <input aria-label="By focus" placeholder="By focus" (focus)="anchor($event)" />
    </section>
    <section>
      <h2>Viewers</h2>
      <button type="button" class="kn-button secondary" contentViewerLink [data]="content">Content</button>
      <a contentViewerLink modalSize="fullScreen" [data]="content">Full screen, from a plain link</a>
      <button type="button" class="kn-button secondary" (click)="showMap()">Map</button>
      <a href="assets/img/product-bg.jpg" attachmentLink>Stored file</a>
      <span>Load class <kn-help [content]="content.markdown" /></span>
    </section>
    <section>
      <h2>Map</h2>
      <kn-map style="width: 100%" [marker]="marker" />
    </section>
    <output>{{ result() }}</output>
  `,
  styleUrl: './exhibit.css',
})
export class ModalsExhibit {
  private readonly modals = inject(ModalService);
  /**
   * The template prints these values on the buttons and hands them to open as they are.
   */
  protected readonly sizes = [ModalSize.Fit, ModalSize.Medium, ModalSize.Large, ModalSize.FullScreen];
  protected readonly marker = { lat: -33.9, lng: 151.2 };
  /**
   * The text starts with a line break, so each of the three copies begins its heading on a new
   * line instead of running on from the quote before it. Its lines stand at the margin because
   * Markdown reads deeply indented ones as code.
   */
  protected readonly content = {
    imageUrl: 'assets/img/product-bg.jpg',
    markdown: `
## Class 3

A scaffold of this class carries **200 kg** on each square metre.

- Check the ties every week
- Keep the decks free

> Ask the foreman before you change anything.`.repeat(3),
  };
  protected readonly result = signal('');

  /**
   * Closing with the Done button of the sample prints 'done'.
   */
  protected open(display: ModalSize): void {
    this.show(this.modals.open(SampleModal, { display }));
  }

  protected confirm(): void {
    this.show(this.modals.openConfirm({ message: 'Delete **12 photos**? They are not uploaded yet.' }));
  }

  protected alert(): void {
    this.show(this.modals.openAlert({ message: 'The report was *refused*.' }));
  }

  protected choose(): void {
    // The name doubles as the identifier, so the names must differ from each other.
    const options = ['Incident report', 'Site inspection', 'Toolbox talk'].map((name) => ({
      identifier: name,
      name,
    }));
    const choice = this.modals.openMedium(OptionsModal, { label: 'Choose Form', options });
    // The choice may come back without an option; the question mark then yields undefined, which
    // is printed as such.
    this.show(choice.then((option) => option?.name));
  }

  protected resolveConflict(): void {
    // The second argument is the data for the modal, the third the options for opening it; the
    // guard belongs to the latter.
    this.show(this.modals.openMedium(ConflictModal, { kind: 'changed' }, { guard: true }));
  }

  protected showMap(): void {
    // The drawn maps are passed along because a component's providers reach only what stands below
    // it in the tree, and the modal is opened through the service. The undefined leaves the
    // options out to get to the fourth argument.
    this.show(this.modals.openMedium(MapViewerModal, this.marker, undefined, [drawnMaps]));
  }

  /**
   * Serves the click and the focus alike, as it needs only the event and its target. The modal is
   * placed by the element, with the alignments left and bottom, rather than by coordinates.
   */
  protected anchor(event: Event): void {
    const position = {
      target: event.target as Element,
      alignmentX: ModalPosition.Left,
      alignmentY: ModalPosition.Bottom,
    };
    this.show(this.modals.openAnchor(SampleModal, event, position));
  }

  /**
   * Prints the value once the promise settles, so with nested or successive modals the last one to
   * close wins. String turns a missing value into 'undefined' instead of leaving the output empty.
   */
  private show(result: Promise<unknown>): void {
    void result.then((value) => this.result.set(String(value)));
  }
}
