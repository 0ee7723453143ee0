import { Service, computed, effect, inject, signal, untracked } from '@angular/core';
import { ActivatedRoute, Params, Router, UrlSegmentGroup } from '@angular/router';
import { Observable, distinctUntilChanged, map, tap } from 'rxjs';

/** What a list is looked through for, in its own part of the address. What is open below it stays. */
@Service({ autoProvided: false })
export class TableAddress {
  private readonly router = inject(Router);
  private readonly route = inject(ActivatedRoute);
  private readonly wanted = signal<{ params: Params; edit?: object } | undefined>(undefined);
  /** What has last made a step in the history. */
  private edit?: object;

  readonly params: Observable<Record<string, string>> = this.route.url.pipe(
    map((segments) => ownOf(segments.at(-1)?.parameters ?? {})),
    distinctUntilChanged((a, b) => JSON.stringify(a) === JSON.stringify(b)),
    tap(() => this.isWriting || this.forget()),
  );

  /** The router would give up a record that the user is opening. */
  private readonly mayNavigate = computed(() => !this.router.currentNavigation() || this.isWriting);

  constructor() {
    effect(() => {
      const wanted = this.wanted();
      if (wanted && this.mayNavigate()) untracked(() => this.navigate(wanted.params, wanted.edit));
    });
  }

  /** Whether the parameters change since somebody writes them here. */
  get isWriting(): boolean {
    return this.router.currentNavigation()?.extras.info === this;
  }

  /** All that comes of one `edit` makes one step in the history. */
  write(params: Params, edit?: object): void {
    this.wanted.set({ params, edit });
  }

  private forget(): void {
    this.wanted.set(undefined);
    this.edit = undefined;
  }

  private navigate(params: Params, edit?: object): void {
    const tree = this.router.parseUrl(this.router.url);
    const depth = this.route.snapshot.pathFromRoot.flatMap(({ url }) => url).length;
    const segments = segmentsOf(tree.root);
    const segment = segments[depth - 1];
    const former = segment && ownOf(segment.parameters);
    if (!former || JSON.stringify(former) === JSON.stringify(params)) return;
    // Back must not go through a search letter by letter, nor to a record that was opened before its list had followed.
    const goesOn = sameBut('q', former, params) || (!!edit && edit === this.edit);
    const replaceUrl = goesOn || segments.length > depth;
    this.edit = edit;
    const others = Object.entries(segment.parameters).filter(([name]) => isOthers(name));
    segment.parameters = { ...Object.fromEntries(others), ...params };
    void this.router.navigateByUrl(tree, { replaceUrl, info: this });
  }
}

/** No property of a record is called so: it tells what the screen is, not what is looked for in it. */
const isOthers = (name: string) => name.startsWith('$');

const ownOf = (params: Record<string, string>): Record<string, string> =>
  Object.fromEntries(Object.entries(params).filter(([name]) => !isOthers(name)));

const segmentsOf = ({ segments, children }: UrlSegmentGroup): UrlSegmentGroup['segments'] => [
  ...segments,
  ...(children['primary'] ? segmentsOf(children['primary']) : []),
];

function sameBut(name: string, before: Params, after: Params): boolean {
  const isSame = (key: string) => key === name || before[key] === after[key];
  return [before, after].flatMap(Object.keys).every(isSame) && !!before[name] && !!after[name];
}
