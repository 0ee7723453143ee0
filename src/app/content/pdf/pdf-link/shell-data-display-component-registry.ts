import { Service } from '@angular/core';
import { KnDataDisplayComponentRegistry } from '@library/display/components/kn-data-display-component-registry';
import { DataDisplayPdfViewer } from './data-display-pdf-viewer';

/** Shows records as the library does, and their documents in the application's own viewer. */
@Service()
export class ShellDataDisplayComponentRegistry extends KnDataDisplayComponentRegistry {
  constructor() {
    super();
    this.components.unshift(DataDisplayPdfViewer);
  }
}
