/*
 * Shows list boxes, drop menus and a field that takes the focus, with one output for whatever was
 * chosen last. The search field runs in a circle: typing changes the control, the subscription
 * filters the trades, and the signal hands the matches back to the list. Picking a match writes
 * its name into the control without starting that circle again.
 */
import { Component, signal } from '@angular/core';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { Autofocus } from '@library/kit/autofocus/autofocus';
import { DropMenu, DropMenuOption } from '@library/kit/drop-menu/drop-menu';
import { ListBoxResults } from '@library/kit/list-box/list-box-results';
import { ListBoxTrigger } from '@library/kit/list-box/list-box-trigger';

@Component({
  selector: 'kv-lists-exhibit',
  imports: [Autofocus, DropMenu, ListBoxResults, ListBoxTrigger, ReactiveFormsModule],
  template: `
    <section>
      <h2>List boxes</h2>
      <input
        aria-label="Trade"
        placeholder="Trade"
        listBox
        [options]="trades"
        (optionSelected)="show($event)"
      />
      <button
        type="button"
        class="kn-button secondary"
        listBox
        [options]="trades"
        (optionSelected)="show($event)"
      >
        Trade
      </button>
      <input
        aria-label="Search"
        placeholder="Three letters or more"
        [formControl]="text"
        listBoxResults
        minSearchLength="3"
        nameProperty="name"
        [options]="found()"
        (optionSelected)="pick($event)"
      />
      <button type="button" class="kn-button secondary" listBox [options]="trades" [template]="boxes">
        Columns
      </button>
      <ng-template #boxes let-options="options">
        <div class="kn-list small">
          @for (option of options; track option) {
            <label><input type="checkbox" />{{ option }}</label>
          }
        </div>
      </ng-template>
    </section>
    <section>
      <h2>Drop menus</h2>
      <kn-drop-menu [options]="actions" (selected)="show($event.label)" />
      <kn-drop-menu
        icon="more"
        title="Row actions"
        [options]="actions"
        context="draft"
        (selected)="show($event.label)"
      />
    </section>
    <section>
      <h2>A field that takes the focus once it is shown</h2>
      <button type="button" class="kn-button secondary" (click)="isAsking.set(!isAsking())">Ask</button>
      @if (isAsking()) {
        <input aria-label="Answer" placeholder="Answer" knAutofocus />
      }
    </section>
    <output>{{ result() }}</output>
  `,
  styleUrl: './exhibit.css',
})
export class ListsExhibit {
  /**
   * Plain strings, used directly by the simple list boxes and as the stock for the search. The
   * checkbox template tracks by the string itself, so each trade should occur once.
   */
  protected readonly trades = [
    'Bricklayer',
    'Carpenter',
    'Electrician',
    'Glazier',
    'Painter',
    'Plumber',
    'Roofer',
    'Scaffolder',
    'Tiler',
  ];
  /**
   * The predicate is true for 'draft', which the second menu in the template passes as its
   * context; the first menu passes none. Both report the label of the chosen action.
   */
  protected readonly actions: DropMenuOption<string>[] = [
    { label: 'Open' },
    { label: 'Share', icon: 'share' },
    { label: 'Delete', icon: 'delete', predicate: (state) => state === 'draft' },
  ];
  protected readonly text = new FormControl('');
  /**
   * Holds objects rather than strings because the search field is told to read the property 'name'
   * of each option.
   */
  protected readonly found = signal<{ name: string }[]>([]);
  protected readonly isAsking = signal(false);
  protected readonly result = signal('');

  constructor() {
    // The control may hold null, after a reset for instance, hence the fallback. Control and
    // subscription belong to this component alone and go away together, so nothing has to
    // unsubscribe.
    this.text.valueChanges.subscribe((text) => this.found.set(this.search(text ?? '')));
  }

  protected show(result: string): void {
    this.result.set(result);
  }

  protected pick({ name }: { name: string }): void {
    // Without emitEvent: false the subscription in the constructor would search again for the name
    // just picked and replace the matches.
    this.text.setValue(name, { emitEvent: false });
    this.result.set(name);
  }

  /**
   * Finds the text anywhere in a trade, whatever its case: 'ter' gives Carpenter and Painter, as {
   * name: 'Carpenter' } and { name: 'Painter' }. It sets no minimum length itself; that is left to
   * the field in the template.
   */
  private search(text: string) {
    const matches = this.trades.filter((trade) => trade.toLowerCase().includes(text.toLowerCase()));
    return matches.map((name) => ({ name }));
  }
}
