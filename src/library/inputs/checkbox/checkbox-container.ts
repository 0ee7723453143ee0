import { Directive, ElementRef, contentChild, inject } from '@angular/core';
import { Checkbox } from './checkbox';

/** Makes a whole row tick the check box inside it. */
@Directive({
  selector: '[checkboxContainer]',
  host: { '[style.cursor]': '"pointer"', '(click)': 'toggle($event.target)' },
})
export class CheckboxContainer {
  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  private readonly checkbox = contentChild(Checkbox, { descendants: true });

  protected toggle(target: EventTarget | null): void {
    const checkbox = this.checkbox();
    if (!checkbox || checkbox.disabled || this.isOnBox(target as Element)) return;
    checkbox.control.setValue(!checkbox.value);
  }

  /** The box itself sees to a press on what surrounds it closely: its label, its cell. */
  private isOnBox(target: Element): boolean {
    for (
      let element: Element | null = target;
      element && element !== this.host;
      element = element.parentElement
    ) {
      if (element.querySelector('input[type=checkbox]')) return true;
    }
    return false;
  }
}
