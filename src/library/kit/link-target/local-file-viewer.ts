import { InjectionToken } from '@angular/core';
import { saveFile } from '@library/foundation/device/save-file';

/** Opens a file that lies on the device. Its address means nothing outside the application, and says no name. */
export interface LocalFileViewer {
  show(url: string, name: string): Promise<void>;
}

export const LocalFileViewer = new InjectionToken<LocalFileViewer>('LocalFileViewer', {
  factory: () => ({ show: saveLocalFile }),
});

/** Under an address of its own: others may need the given one for longer. */
export async function saveLocalFile(url: string, name: string): Promise<void> {
  const file = await (await fetch(url)).blob();
  saveFile(name, URL.createObjectURL(file));
}
