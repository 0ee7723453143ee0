/*
 * Turns a bound message into the content of the host div. A text is put in as sanitised HTML and
 * then fades in; an empty message fades the old text out and removes it once that animation
 * finishes. Both paths share `animation`, so a new fade cancels the former one.
 */
import { DestroyRef, Directive, ElementRef, inject, Input, SecurityContext } from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import { wantsStillness } from '@library/foundation/device/wants-stillness';
import { AtWork } from '@library/foundation/device/at-work';

const shown: Keyframe = { opacity: 1, transform: 'none' };
const hidden: Keyframe = { opacity: 0, transform: 'translateY(-3px)' };

/** Fades one message in and out. Messages come from definitions and records: their markup is sanitised. */
@Directive({ selector: 'div[knErrorMessage]', host: { class: 'kn-error' } })
export class ErrorMessage {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly sanitizer = inject(DomSanitizer);
  private message = '';
  private animation?: Animation;

  constructor() {
    inject(DestroyRef).onDestroy(() => this.animation?.cancel());
  }

  @Input()
  get knErrorMessage(): string {
    return this.message;
  }
  set knErrorMessage(message: string | null | undefined) {
    if ((message ?? '') === this.message) return;
    this.message = message ?? '';
    if (this.message) AtWork.onceLetGo(() => this.show());
    else this.animate(shown, hidden).onfinish = () => this.element.replaceChildren();
  }

  /**
   * Reads the message when it runs, so work that waited for a press to end shows the latest one.
   */
  private show(): void {
    this.element.innerHTML = this.sanitizer.sanitize(SecurityContext.HTML, this.message) ?? '';
    this.animate(hidden, shown);
  }

  private animate(from: Keyframe, to: Keyframe): Animation {
    // A cancelled animation never finishes, so an overtaken fade-out doesn't empty the div under a
    // new text.
    this.animation?.cancel();
    return (this.animation = this.element.animate([from, to], wantsStillness() ? 0 : 150));
  }
}
