/*
 * Lays out the fields that search: autocompletes, chips, a search result with a barcode scanner,
 * and plain search boxes. Fields that look up suppliers emit their text to one method, which
 * answers half a second later through one signal that they all read as options. Fields with a
 * fixed list of trades need no such round. What is picked, scanned or typed lands in signals
 * printed as JSON below the fields.
 */
import { JsonPipe } from '@angular/common';
import { Component, signal } from '@angular/core';
import { KnControl } from '@library/controls/kn-control';
import { Autocomplete } from '@library/inputs/autocomplete/autocomplete';
import { BarcodeScanner } from '@library/inputs/barcode-scanner/barcode-scanner';
import { Chips } from '@library/inputs/chips/chips';
import { Search } from '@library/inputs/search/search';
import { SearchResult } from '@library/inputs/search-result/search-result';

interface Supplier {
  id: number;
  name: string;
}

@Component({
  selector: 'kv-searches-exhibit',
  imports: [Autocomplete, BarcodeScanner, Chips, JsonPipe, Search, SearchResult],
  template: `
    <h2>One of many</h2>
    <div class="columns">
      <kn-autocomplete
        label="Supplier"
        placeholder="Search"
        nameProperty="name"
        [options]="found()"
        (searchChange)="search($event)"
      />
      <kn-autocomplete
        label="Three letters or more"
        nameProperty="name"
        minSearchLength="3"
        [options]="found()"
        (searchChange)="search($event)"
      />
      <kn-autocomplete label="A fixed list" allowCustom [options]="trades" />
      <kn-autocomplete label="Filled" nameProperty="name" [options]="suppliers" [value]="suppliers[1]" />
      <kn-autocomplete label="Wrong" [options]="trades" [control]="wrong" />
      <kn-autocomplete label="Disabled" [options]="trades" value="Glazier" disabled="true" />
      <kn-autocomplete class="warning" label="Warning" [options]="trades" value="Glazier" />
      <kn-autocomplete class="floating" label="Floating" [options]="trades" />
      <kn-autocomplete class="table-cell" label="Table cell" [options]="trades" value="Glazier" />
    </div>
    <kn-autocomplete class="inline" label="Inline" [options]="trades" />
    <h2>Several of many</h2>
    <div class="columns">
      <kn-chips
        label="Suppliers"
        placeholder="Search"
        nameProperty="name"
        valueProperty="id"
        [options]="found()"
        (searchChange)="search($event)"
      />
      <kn-chips label="A fixed list" allowCustom [options]="trades" />
      <kn-chips label="Wrong" [options]="trades" [control]="wrong" />
      <kn-chips label="Disabled" [options]="trades" [value]="trades.slice(0, 3)" disabled="true" />
      <kn-chips class="warning" label="Warning" [options]="trades" [value]="trades.slice(0, 1)" />
      <kn-chips class="floating" label="Floating" [options]="trades" />
    </div>
    <kn-chips class="inline" label="Inline" [options]="trades" [value]="trades.slice(0, 2)" />
    <h2>One to hand on</h2>
    <div class="columns">
      <kn-search-result
        label="Add a supplier"
        nameProperty="name"
        [options]="found()"
        (searchChange)="search($event)"
        (valueChange)="picked.set($event)"
      >
        <kn-barcode-scanner actions (valueChange)="picked.set($event)" />
      </kn-search-result>
      <kn-search-result label="Disabled" disabled="true"
        ><kn-barcode-scanner actions disabled
      /></kn-search-result>
    </div>
    {{ picked() | json }}
    <h2>For a list</h2>
    <div class="columns">
      <kn-search [(search)]="text" />
      <kn-search label="Three letters or more" minSearchLength="3" placeholder="Name or number" />
      <kn-search label="Filled" search="Steel" />
      <kn-search label="Disabled" search="Steel" disabled="true" />
    </div>
    {{ text() | json }}
  `,
  styleUrl: './exhibit.css',
})
export class SearchesExhibit {
  /**
   * The template takes slices from the front, so the order decides which trades the chips start
   * with: the disabled ones hold "Bricklayer", "Carpenter" and "Electrician".
   */
  protected readonly trades = ['Bricklayer', 'Carpenter', 'Electrician', 'Glazier', 'Painter', 'Plumber'];
  /**
   * The autocomplete labelled "Filled" takes the second entry as its value, the very object that
   * is also among its options.
   */
  protected readonly suppliers: Supplier[] = [
    { id: 1, name: 'Northern Timber' },
    { id: 2, name: 'Harbour Steel' },
    { id: 3, name: 'Quay Concrete' },
    { id: 4, name: 'Steelworks of the North' },
  ];
  /**
   * Null until the first answer, which tells "not searched yet" from an empty list of matches.
   * Four fields read it, so a search in one changes the options of the other three as well.
   */
  protected readonly found = signal<Supplier[] | null>(null);
  /**
   * Bound both ways to the first search box; the other boxes keep their own text.
   */
  protected readonly text = signal<string | null>(null);
  /**
   * Written by the search result and by the scanner inside it, whichever emits last, hence the
   * open type.
   */
  protected readonly picked = signal<unknown>(null);
  protected readonly wrong = new KnControl(() => ({ message: 'This field is required' }));

  constructor() {
    // The autocomplete and the chips labelled "Wrong" share this control, so one call marks both
    // as visited.
    this.wrong.markAsTouched();
  }

  /** Takes as long as a slow connection. */
  protected search(text = ''): void {
    // Compares without regard to case, anywhere in the name: "steel" finds the suppliers 2 and 4,
    // "north" finds 1 and 4, and an empty text finds all four.
    const matches = ({ name }: Supplier) => name.toLowerCase().includes(text.toLowerCase());
    // Earlier timers aren't cancelled. As each waits equally long, answers come in the order of
    // the calls and the last search has the last word.
    setTimeout(() => this.found.set(this.suppliers.filter(matches)), 500);
  }
}
