import { InjectionToken, Type } from '@angular/core';
import { Modal } from '@library/kit/modal/modal';

/** Gives the modal that reads a barcode and closes with its text. Without one the user types the code. */
export const BarcodeScannerModalProvider = new InjectionToken<() => Type<Modal<void, string | null>>>(
  'BarcodeScannerModalProvider',
);
