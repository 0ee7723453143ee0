import { Injector } from '@angular/core';
import { ModalConfig, ModalData } from './modal-config';
import { ModalRuntime } from './modal-runtime';
import type { ModalService } from './modal.service';

/** What the component inside a modal can inject; the opener's own bindings win. */
export function modalInjector(
  modals: ModalService,
  config: ModalConfig,
  data: unknown,
  parent: Injector,
): Injector {
  return Injector.create({
    parent: config.injector ?? parent,
    providers: [
      { provide: ModalRuntime, useValue: new ModalRuntime(modals, config) },
      { provide: ModalData, useValue: data },
      ...config.providers,
    ],
  });
}
