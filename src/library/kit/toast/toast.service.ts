import { Service, signal } from '@angular/core';
import { MessageLevel } from '@library/foundation/message-level';

export interface Toast {
  level: MessageLevel;
  message: string;
  about?: object;
  /** Until the user closes it. */
  stays: boolean;
}

export interface ToastOptions {
  /** What the message speaks of: the next one about the same takes its place. */
  about?: object;
  /** In milliseconds; 0 shows nothing, a negative one stays until the user closes the toast. */
  duration?: number;
}

/** What messages that stay take from the lower end of the window. */
export interface ToastRoom {
  left: number;
  right: number;
  height: number;
}

/** Errors stay until the user has read them. */
const durations: Partial<Record<MessageLevel, number>> = {
  [MessageLevel.Success]: 2000,
  [MessageLevel.Info]: 3000,
  [MessageLevel.Warning]: 3000,
};

/** Shows short messages at the bottom of the screen; `kn-toast-container` draws them. */
@Service()
export class ToastService {
  private readonly shown = signal<readonly Toast[]>([]);
  private readonly timers = new Map<Toast, ReturnType<typeof setTimeout>>();

  /** The newest stands last. */
  readonly toasts = this.shown.asReadonly();
  /** Nothing while all messages go by themselves. */
  readonly room = signal<ToastRoom | undefined>(undefined, { equal: isSameRoom });

  /** How far above the lower edge of the window a box must end, as wide as it is. */
  endOf({ left, right }: Pick<DOMRect, 'left' | 'right'>): number {
    const room = this.room();
    return room && left < room.right && right > room.left ? room.height : 0;
  }

  info(message: string, options?: ToastOptions): void {
    this.show(MessageLevel.Info, message, options);
  }

  success(message: string, options?: ToastOptions): void {
    this.show(MessageLevel.Success, message, options);
  }

  warning(message: string, options?: ToastOptions): void {
    this.show(MessageLevel.Warning, message, options);
  }

  error(message: string, options?: ToastOptions): void {
    this.show(MessageLevel.Error, message, options);
  }

  remove(toast: Toast): void {
    clearTimeout(this.timers.get(toast));
    this.timers.delete(toast);
    this.shown.update((toasts) => toasts.filter((other) => other !== toast));
  }

  /** Takes away what would stay: the user has done with what it speaks of. */
  forget(about: object): void {
    const outdated = this.shown().filter((toast) => toast.stays && toast.about === about);
    outdated.forEach((toast) => this.remove(toast));
  }

  /** A message that is still shown moves to the end instead of being shown twice. */
  private show(
    level: MessageLevel,
    message: string,
    { about, duration = durations[level] }: ToastOptions = {},
  ): void {
    if (duration === 0) return;
    const same = this.shown().find((toast) => toast.level === level && toast.message === message);
    const stays = !(duration && duration > 0);
    const toast: Toast = Object.assign(same ?? {}, { level, message, about, stays });
    const outdated = this.shown().filter((other) => other === same || (about && other.about === about));
    outdated.forEach((other) => this.remove(other));
    this.shown.update((toasts) => [...toasts, toast]);
    if (!stays)
      this.timers.set(
        toast,
        setTimeout(() => this.remove(toast), duration),
      );
  }
}

function isSameRoom(one?: ToastRoom, other?: ToastRoom): boolean {
  return one?.left === other?.left && one?.right === other?.right && one?.height === other?.height;
}
