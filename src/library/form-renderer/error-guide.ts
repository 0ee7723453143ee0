import { ElementRef, Injector, Service, afterNextRender, inject } from '@angular/core';
import { ExpandersService } from '@library/kit/expander/expanders-service';

const places = 'kn-repeat-form, kn-field';

/** Leads the user to what is wrong in the form, or in the dialog, that provides it. */
@Service({ autoProvided: false })
export class ErrorGuide {
  private readonly page = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly expanders = inject(ExpandersService);
  private readonly injector = inject(Injector);

  /** Once the errors are drawn, also in a part that the user has closed. */
  showFirst(): void {
    afterNextRender(() => this.goTo(findFirstError(this.page)), { injector: this.injector });
  }

  private goTo(error: Element | undefined): void {
    if (!error) return;
    this.expanders.expandAround(error);
    const enter = () => {
      // What holds other fields says at its beginning what is wrong with the whole.
      error.scrollIntoView({ block: 'center' });
      const place = error.closest(places)!;
      const input =
        place.querySelector<HTMLElement>('input, select, textarea') ?? place.querySelector('button');
      input?.focus({ preventScroll: true });
    };
    afterNextRender(enter, { injector: this.injector });
  }
}

/** Not one in a field that the form hides, nor in another step. */
function findFirstError(page: Element): Element | undefined {
  return [...page.querySelectorAll('.kn-error')].find(
    (error) =>
      error.textContent && error.closest(places) && !error.closest('kn-field.hidden, kn-step:not(.active)'),
  );
}
