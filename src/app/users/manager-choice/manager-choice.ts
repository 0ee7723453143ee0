/*
 * Shows the manager held by a user's control and lets another be searched and picked. Typed text
 * goes through DataSearch to find(), which queries the users; a picked user goes through choose()
 * into the control. The description is computed from that same control, so it follows the choice.
 * The search text has a control of its own, owned by the user's control.
 */
import { Component, booleanAttribute, computed, effect, inject, input } from '@angular/core';
import { KnControl } from '@library/controls/kn-control';
import { DataSearch } from '@library/data/data-search';
import { DataDisplayService } from '@library/data/display/data-display-service';
import { DataDisplayListItem } from '@library/data/display/data-display-value';
import { DataDisplayList } from '@library/display/list/data-display-list';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { SearchResult } from '@library/inputs/search-result/search-result';
import { Icon } from '@library/kit/icon/icon';
import { TranslatePipe } from '@ngx-translate/core';
import { DataType, Manager, Query, UserInfo, UsersClient, getUserFullName } from '@sdk';

/** Whoever looks for more types more. */
const mostFound = 50;

/** The manager of a user, who can be searched among all users. */
@Component({
  selector: 'kv-manager-choice',
  imports: [DataDisplayList, Icon, SearchResult, TranslatePipe],
  templateUrl: './manager-choice.html',
  styles: `
    .manager {
      display: flex;
      gap: 0.5rem;
    }

    kn-data-display-list {
      flex: 1;
    }
  `,
})
export class ManagerChoice {
  readonly control = input.required<KnControl<Manager>>();
  /** Another user of the same table has a page beside this one. */
  readonly linked = input(false, { transform: booleanAttribute });

  protected readonly keys = { ...SharedTermsTK, ...CommonTK };
  protected readonly search = new DataSearch((text) => this.find(text));
  protected readonly description = computed(() => {
    // The result is dropped on purpose: value is read as a plain property, so this call is what
    // makes the computed follow the control.
    this.control().revision();
    const { value } = this.control();
    return value ? this.describe(value) : undefined;
  });

  protected readonly query = new KnControl<string>();
  private readonly users = inject(UsersClient);
  private readonly display = inject(DataDisplayService);
  private readonly text = injectText();

  /**
   * Gives "Ann Lee (alee)", or just "(alee)" for a user without a full name, where trim() removes
   * the leading space.
   */
  protected readonly nameOf = (user: UserInfo) => `${getUserFullName(user) ?? ''} (${user.username})`.trim();

  constructor() {
    // A name that was typed and not picked holds up whoever saves the user, and says so at once.
    effect(() => (this.query.owner = this.control()));
    this.query.markAsTouched();
  }

  protected get isEditable(): boolean {
    this.control().revision();
    return this.control().enabled;
  }

  protected choose(user: unknown): void {
    const control = this.control();
    // Dirty is set before the value, so whoever listens to value changes finds the control already
    // dirty. An empty choice stores null, which clears the manager.
    control.markAsDirty();
    control.setValue(user ? withoutSecret(user as UserInfo) : null);
  }

  private async find(text: string): Promise<UserInfo[]> {
    const query = new Query().limit(mostFound);
    // Typing "ann" searches for "ann*", so the beginning of a word is enough. Blank text sets no
    // search term, and the query is then bound by the limit alone.
    if (text.trim()) query.q(`${text}*`);
    const users = await this.users.query(query);
    // Users without an id are left out after the query, so fewer than the limit may remain.
    return users.filter(({ id }) => !!id);
  }

  private describe(manager: Manager): DataDisplayListItem[] {
    const { id, username, firstName, lastName, email, phone } = manager;
    // An undefined or empty value is passed on unformatted, for the filter at the end of
    // describe() to remove.
    const show = (value: string | undefined, type: DataType) =>
      value && this.display.displayAsDataDisplayValue(value, { type });
    // The order here is the order on the screen. The username links to a sibling page only when
    // linked is set; otherwise it is plain text.
    const items: [string, DataDisplayListItem['data']][] = [
      [CommonTK.UsernameLabel, this.linked() ? { label: username, routerLink: ['../', id] } : username],
      [CommonTK.FirstNameLabel, firstName],
      [CommonTK.LastNameLabel, lastName],
      [CommonTK.EmailLabel, show(email, DataType.Email)],
      [CommonTK.PhoneLabel, show(phone, DataType.Phone)],
    ];
    return items.filter(([, data]) => !!data).map(([key, data]) => ({ term: this.text(key), data }));
  }
}

/** The code can open the manager's account. */
function withoutSecret({ virtualMfaCode: _, ...user }: UserInfo): Manager {
  // The rest pattern has made a new object without virtualMfaCode, so the found user keeps its
  // own. The cast checks nothing: other fields of the user go along into the control.
  return user as Manager;
}
