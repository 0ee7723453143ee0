import { Service, inject } from '@angular/core';
import { ActivatedRoute, Params, Router, UrlSegmentGroup } from '@angular/router';
import { Observable, distinctUntilChanged, map } from 'rxjs';

/** The matrix parameters of a screen's own part of the address. What is open below it stays. */
@Service({ autoProvided: false })
export class TableAddress {
  private readonly router = inject(Router);
  private readonly route = inject(ActivatedRoute);

  readonly params: Observable<Record<string, string>> = this.route.url.pipe(
    map((segments) => segments.at(-1)?.parameters ?? {}),
    distinctUntilChanged((a, b) => JSON.stringify(a) === JSON.stringify(b)),
  );

  write(params: Params): void {
    const tree = this.router.parseUrl(this.router.url);
    const depth = this.route.snapshot.pathFromRoot.flatMap(({ url }) => url).length;
    const segment = segmentsOf(tree.root)[depth - 1];
    if (!segment || JSON.stringify(segment.parameters) === JSON.stringify(params)) return;
    // Back must not go through a search letter by letter.
    const replaceUrl = sameBut('q', segment.parameters, params);
    segment.parameters = params;
    void this.router.navigateByUrl(tree, { replaceUrl });
  }
}

const segmentsOf = ({ segments, children }: UrlSegmentGroup): UrlSegmentGroup['segments'] => [
  ...segments,
  ...(children['primary'] ? segmentsOf(children['primary']) : []),
];

function sameBut(name: string, before: Params, after: Params): boolean {
  const isSame = (key: string) => key === name || before[key] === after[key];
  return [before, after].flatMap(Object.keys).every(isSame) && !!before[name] && !!after[name];
}
