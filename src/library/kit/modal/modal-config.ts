import { InjectionToken, Injector, StaticProvider, Type } from '@angular/core';

export enum ModalSize {
  Fit = 'fit',
  Medium = 'medium',
  Large = 'large',
  FullScreen = 'full-screen',
  Anchored = 'anchored',
}

export enum ModalPosition {
  Left = 'left',
  Right = 'right',
  Bottom = 'bottom',
  Top = 'top',
  Center = 'center',
  Fit = 'fit',
}

export interface ModalAnchorPosition {
  target: Element;
  originX?: ModalPosition;
  originY?: ModalPosition;
  /** One alignment to try before the others, or the whole list of those to try. */
  alignmentX?: ModalPosition | ModalPosition[];
  alignmentY?: ModalPosition | ModalPosition[];
}

export interface ModalOptions<Report = unknown> {
  /** Keeps the modal open when the user clicks beside it or presses Escape. */
  guard?: boolean;
  /** Only asks for patience: the way back leads past it, and nothing else does. */
  wait?: boolean;
  /** Receives what the open modal reports before it closes. */
  update?: (value: Report) => void;
  /** Keeps the modal above all others, and open when all others are closed: a screen lock, and what that asks. */
  lock?: boolean;
}

/** One open modal; known by its identity. */
export interface ModalConfig extends ModalOptions {
  type: Type<unknown>;
  data?: unknown;
  display: ModalSize;
  providers: StaticProvider[];
  injector?: Injector;
  event?: Event;
  position?: ModalAnchorPosition;
  done: (result?: unknown) => void;
}

/** What the opener handed to the modal. */
export const ModalData = new InjectionToken<unknown>('ModalData');
