import { DestroyRef, InjectionToken, Service, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Subject, Subscription, debounceTime, of, switchMap, timer } from 'rxjs';
import { FormFunctions } from '@library/foundation/forms/form-functions';
import { aimAt } from '@library/kit/panel/aim-at';
import { RuntimeDefinition, RuntimeField } from '@library/data/runtime-definition';
import { originalField } from '../definition/original-field';
import { FormNavItem, createNavItem } from './form-nav-item';
import { IntersectionChange, ScrollIntersectionTracker } from './scroll-intersection-tracker';

/** Pixels below the form's header in which the entry being read is looked for. */
const zoneHeight = 32;
/** Milliseconds in which a smooth scroll ends, so that the entries which it passes do not flicker. */
const scrollTime = 1200;

/** The list of a long form's sections, groups and steps: where the user is, and how far each of them is. */
@Service({ autoProvided: false })
export class FormNavigationService {
  private readonly destroyRef = inject(DestroyRef);
  private readonly items = signal<FormNavItem[] | undefined>(undefined);
  private entries = new Map<RuntimeField, FormNavItem>();
  private readonly elements = new Map<RuntimeField, HTMLElement>();
  /** Steps report where the user is, so scrolling says nothing while one is on the screen. */
  private readonly fieldsWithoutElement = new Set<RuntimeField>();
  private waiting: { field: RuntimeField; element?: HTMLElement }[] = [];
  private activeItem?: FormNavItem;
  private scrollContainer?: Element;
  private offsetTop = 0;
  private tracker?: ScrollIntersectionTracker;
  private listener?: Subscription;

  /** Fires with the field of each entry that the user picks. */
  readonly onNavigation = new Subject<RuntimeField>();

  get navItems(): FormNavItem[] | undefined {
    return this.items();
  }

  init(definition: RuntimeDefinition, scrollContainer: Element, offsetTop = 0): void {
    this.scrollContainer = scrollContainer;
    this.offsetTop = offsetTop;
    this.entries = new Map(createEntries(definition.fields));
    this.elements.clear();
    this.fieldsWithoutElement.clear();
    this.activeItem = undefined;
    this.items.set(this.entries.size ? [...this.entries.values()] : undefined);
    if (!this.entries.size) {
      console.warn('FormNavigationService: no fields are eligible for navigation in your collection');
    }
    this.tracker?.disconnect();
    this.tracker = new ScrollIntersectionTracker(scrollContainer, {
      zoneHeight,
      destroyRef: this.destroyRef,
    });
    this.followScrolling();
    const { waiting } = this;
    this.waiting = [];
    waiting.forEach(({ field, element }) => this.register(field, element));
  }

  /** Without an element there is nothing to scroll to. Before `init` a registration waits. */
  register(field: RuntimeField, element?: HTMLElement): void {
    if (!this.entries.size) {
      this.waiting.push({ field, element });
      return;
    }
    const entry = this.findNode(field);
    if (!entry || entry.isRegistered) return;
    entry.isRegistered = true;
    if (element) {
      this.elements.set(originalField(field), element);
      this.tracker?.observe(element);
    } else {
      this.fieldsWithoutElement.add(originalField(field));
    }
    if (entry.parent && !entry.parent.isRegistered && field.parent) this.register(field.parent);
  }

  deregister(field: RuntimeField): void {
    const entry = this.findNode(field);
    if (!entry) return;
    entry.isRegistered = false;
    const element = this.elements.get(originalField(field));
    if (element) this.tracker?.unobserve(element);
    this.elements.delete(originalField(field));
    this.fieldsWithoutElement.delete(originalField(field));
    const isLast = !this.siblingsOf(entry).some(({ isRegistered }) => isRegistered);
    // What stands on the page itself stays listed without its entries.
    const isShown = !!field.parent && this.elements.has(originalField(field.parent));
    if (entry.parent?.isRegistered && field.parent && isLast && !isShown) this.deregister(field.parent);
  }

  navigateTo(entry: FormNavItem): void {
    const field = this.fieldOf(entry);
    if (!field) {
      console.error('FormNavigationService: navItem does not exist');
      return;
    }
    this.onNavigation.next(field);
    const element = this.elements.get(field);
    this.scrollTo(element);
    if (element) enter(element);
    this.activate(entry, true);
  }

  setActive(field: RuntimeField, isActive: boolean): void {
    const entry = this.findKey(field);
    if (!entry) return;
    if (isActive) this.setDisabled(field, false);
    this.scrollTo(this.elements.get(originalField(field)));
    this.activate(entry, isActive);
  }

  setError(field: RuntimeField, hasError: boolean): void {
    const entry = this.findKey(field);
    if (entry) entry.hasError = hasError;
  }

  setSuccess(field: RuntimeField, hasSuccess: boolean): void {
    const entry = this.findKey(field);
    if (entry) entry.hasSuccess = hasSuccess;
  }

  /** The parent follows as long as one of its entries is otherwise. */
  setDisabled(field: RuntimeField, isDisabled: boolean): void {
    const entry = this.findKey(field);
    if (!entry) return;
    entry.isDisabled = isDisabled;
    const isMixed = this.siblingsOf(entry).some((sibling) => sibling.isDisabled !== isDisabled);
    if (entry.parent && entry.parent.isDisabled !== isDisabled && isMixed) {
      entry.parent.isDisabled = isDisabled;
    }
  }

  /** The field of the last entry on the screen. */
  getLastItem(): RuntimeField | null {
    const last = this.lastEntry();
    return (last && this.fieldOf(last)) ?? null;
  }

  private findNode(field: RuntimeField): FormNavItem | undefined {
    const entry = this.entries.get(originalField(field));
    if (!entry) console.warn(`FormNavigationManager: node with id '${field.label}' does not exist`);
    return entry;
  }

  private findKey(field: RuntimeField): FormNavItem | undefined {
    const entry = this.entries.get(originalField(field));
    if (!entry) console.warn(`FormNavigationService: key not registered Label: ${field.label}`);
    return entry;
  }

  private fieldOf(entry: FormNavItem): RuntimeField | undefined {
    return [...this.entries].find(([, item]) => item === entry)?.[0];
  }

  private siblingsOf(entry: FormNavItem): FormNavItem[] {
    return [...this.entries.values()].filter(({ parent }) => parent === entry.parent);
  }

  private lastEntry(): FormNavItem | undefined {
    return [...this.entries.values()].findLast(({ isRegistered }) => isRegistered);
  }

  private activate(entry: FormNavItem, isActive: boolean): void {
    entry.isActive = isActive;
    if (entry === this.activeItem) return;
    if (this.activeItem) this.activeItem.isActive = false;
    this.activeItem = entry;
  }

  private scrollTo(element: HTMLElement | undefined): void {
    if (!element) return;
    aimAt(element, { isSmooth: true });
    this.followScrolling(scrollTime);
  }

  private followScrolling(delay = 0): void {
    this.listener?.unsubscribe();
    const { tracker } = this;
    if (!tracker) return;
    this.listener = (delay ? timer(delay) : of(0))
      .pipe(
        switchMap(() => tracker.intersectionChanges),
        debounceTime(200),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe((change) => this.onScroll(change));
  }

  /** Short sections at either end never reach the zone: there the position decides. */
  private onScroll({ isIntersecting, target }: IntersectionChange): void {
    const field = [...this.elements].find(([, element]) => element === target)?.[0];
    const entry = field && this.entries.get(field);
    if (this.fieldsWithoutElement.size || !entry || !this.scrollContainer) return;
    const { scrollTop, scrollHeight, clientHeight } = this.scrollContainer;
    const position = Math.ceil(scrollTop);
    const [first] = this.entries.values();
    const last = this.lastEntry();
    if (position < this.offsetTop) this.activate(first, true);
    else if (position >= scrollHeight - clientHeight && last) this.activate(last, true);
    else this.activate(entry, isIntersecting);
  }
}

/** The next key reaches the first field in it. */
function enter(part: HTMLElement): void {
  part.tabIndex = -1;
  part.addEventListener('blur', () => part.removeAttribute('tabindex'), { once: true });
  part.focus({ preventScroll: true });
}

/** Fields below one that has no entry have none either. */
function* createEntries(
  fields: RuntimeField[],
  parent?: FormNavItem,
): Generator<[RuntimeField, FormNavItem]> {
  for (const field of fields.filter(FormFunctions.isFieldEligibleForNavigation)) {
    const item = createNavItem(field, parent);
    yield [field, item];
    yield* createEntries(field.fields, item);
  }
}

/** The navigation of the form around a field. */
export const NavigationService = new InjectionToken<FormNavigationService>('NavigationService');
