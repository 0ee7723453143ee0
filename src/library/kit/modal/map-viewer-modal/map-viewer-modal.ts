import { Component, inject } from '@angular/core';
import { MapMarker, StaticMap } from '../../static-map/static-map';
import { CloseButton } from '../close-button/close-button';
import { ModalData } from '../modal-config';

@Component({
  selector: 'kn-map-viewer-modal',
  imports: [CloseButton, StaticMap],
  template: `
    <header class="kn-app-bar flat"><kn-close-button /></header>
    <section><kn-map [marker]="position" /></section>
  `,
  styleUrl: '../viewer-modal.css',
  host: { class: 'kn-form-card' },
})
export class MapViewerModal {
  protected readonly position = inject(ModalData) as MapMarker;
}
