/*
 * A modal around a single map: the injected data goes to the map unchanged as its marker, and the
 * close button in the bar ends it without a result.
 */
import { Component } from '@angular/core';
import { MapMarker, StaticMap } from '../../static-map/static-map';
import { CloseButton } from '../close-button/close-button';
import { Modal } from '../modal';

@Component({
  selector: 'kn-map-viewer-modal',
  imports: [CloseButton, StaticMap],
  template: `
    <header class="kn-app-bar flat"><kn-close-button /></header>
    <section class="kn-scrolls"><kn-map [marker]="data" /></section>
  `,
  styleUrl: '../viewer-modal.css',
  host: { class: 'kn-form-card' },
})
export class MapViewerModal extends Modal<MapMarker | null | undefined> {}
