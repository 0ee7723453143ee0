/*
 * Opens MapViewerModal at medium size when its host is clicked, with the marker bound at that
 * moment. The promise is dropped, as the map has no result to give back.
 */
import { Directive, inject, input } from '@angular/core';
import { Pressable } from '../../pressable/pressable';
import { MapMarker } from '../../static-map/static-map';
import { ModalService } from '../modal.service';
import { MapViewerModal } from './map-viewer-modal';

/** Shows a position on a map in a modal. */
@Directive({
  selector: '[mapViewerLink]',
  hostDirectives: [Pressable],
  host: { '(click)': 'open($event)' },
})
export class MapViewerLink {
  readonly geoLocation = input<MapMarker | null>();

  private readonly modals = inject(ModalService);

  protected open(event: Event): void {
    // The click ends here: no link is followed and no clickable parent hears of it.
    event.preventDefault();
    event.stopPropagation();
    void this.modals.openMedium(MapViewerModal, this.geoLocation());
  }
}
