import { DestroyRef, ElementRef, Injector, Service, afterNextRender, inject } from '@angular/core';
import { KeyboardKey } from '@library/foundation/keyboard-key';
import { aimAt } from '@library/kit/panel/aim-at';
import { ExpandersService } from '@library/kit/expander/expanders-service';

const places = 'kn-repeat-form, kn-step, kn-field';

/** Leads the user to what is wrong in the form, or in the dialog, that provides it. */
@Service({ autoProvided: false })
export class ErrorGuide {
  private readonly page = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly expanders = inject(ExpandersService);
  private readonly injector = inject(Injector);
  private readonly destroyRef = inject(DestroyRef);

  /** Once the errors are drawn, also in a part that the user has closed. Some have waited for the press to end. */
  showFirst(): void {
    const { destroyRef, injector } = this;
    const lead = () => this.goTo(findFirstError(this.page));
    setTimeout(() => destroyRef.destroyed || afterNextRender(lead, { injector }));
  }

  private goTo(error: Element | undefined): void {
    if (!error) return;
    // By then the error may have gone: some hold up one press alone.
    const place = error.closest<HTMLElement>(places)!;
    this.expanders.expandAround(error);
    const show = () => {
      // The question stands in the upper third, with what came before it still in sight.
      aimAt(place, { room: innerHeight * 0.15 });
      focusAsGroup(place, error.textContent);
    };
    afterNextRender(show, { injector: this.injector });
  }
}

/** Not one in a field that the form hides, nor in another step. */
function findFirstError(page: Element): Element | undefined {
  return [...page.querySelectorAll('.kn-error')].find(
    (error) =>
      error.textContent && error.closest(places) && !error.closest('kn-field.hidden, kn-step:not(.active)'),
  );
}

/**
 * An input with the focus may open a list, a calendar or a phone's keyboard over the very message. So the field as a
 * whole takes it, and hands it on to its input with the first key that is meant for one.
 */
function focusAsGroup(field: HTMLElement, message: string): void {
  const label = field.querySelector('.kn-input-label > :first-child, label, h2, h3, h4')?.textContent;
  const question = (field.ariaLabel ?? label ?? '').trim();
  const state = { role: 'group', tabindex: '-1', 'aria-label': `${question}: ${message}` };
  const before = Object.keys(state).map((name) => [name, field.getAttribute(name)] as const);
  for (const [name, value] of Object.entries(state)) field.setAttribute(name, value);
  const end = new AbortController();
  const { signal } = end;
  field.addEventListener('keydown', (event) => enterInput(field, event), { signal });
  const leave = () => {
    end.abort();
    for (const [name, value] of before)
      if (value === null) field.removeAttribute(name);
      else field.setAttribute(name, value);
  };
  field.addEventListener('blur', leave, { signal });
  field.focus({ preventScroll: true });
}

function enterInput(field: HTMLElement, event: KeyboardEvent): void {
  const { key, ctrlKey, metaKey, altKey } = event;
  const opens = [KeyboardKey.Enter, KeyboardKey.ArrowDown, ' '].includes(key);
  if (event.target !== field || ctrlKey || metaKey || altKey || (key.length > 1 && !opens)) return;
  // A letter goes on into the input.
  if (opens) event.preventDefault();
  field.querySelector<HTMLElement>('input, select, textarea, canvas, .kn-input-field button')?.focus();
}
