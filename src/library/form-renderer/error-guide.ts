import { ElementRef, Injector, Service, afterNextRender, inject } from '@angular/core';
import { ExpandersService } from '@library/kit/expander/expanders-service';

/** Leads the user to what is wrong in the form, or in the dialog, that provides it. */
@Service({ autoProvided: false })
export class ErrorGuide {
  private readonly page = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly expanders = inject(ExpandersService);
  private readonly injector = inject(Injector);

  /** Once the errors are drawn, also in a part that the user has closed. */
  showFirst(): void {
    afterNextRender(() => this.goTo(findFirstField(this.page)), { injector: this.injector });
  }

  private goTo(field: Element | undefined): void {
    if (!field) return;
    this.expanders.expandAround(field);
    const enter = () => {
      field.scrollIntoView({ block: 'center' });
      field.querySelector<HTMLElement>('input, select, textarea, button')?.focus({ preventScroll: true });
    };
    afterNextRender(enter, { injector: this.injector });
  }
}

/** Not one that the form hides, nor one of another step. */
function findFirstField(page: Element): Element | undefined {
  const fields = [...page.querySelectorAll('.kn-error')]
    .filter((error) => error.textContent && !error.closest('kn-field.hidden, kn-step:not(.active)'))
    .map((error) => error.closest('kn-field'));
  return fields.find((field) => !!field) ?? undefined;
}
