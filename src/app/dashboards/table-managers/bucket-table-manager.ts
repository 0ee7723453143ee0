/*
 * Manages the table of a bucket's submissions: where a row leads, how a new one is started and
 * what an export holds. The kinds of forms are requested once, at construction, and the promise is
 * shared: the constructor decides by it whether adding is offered, and add() awaits the same
 * answer. With a module, links are absolute addresses of the bucket; without one they stay
 * relative to the route.
 */
import { inject, signal } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { formDataSegment, newSegment } from '@app/core/route-segments';
import { AddOption, AddableForms } from '../tables/addable-forms';
import type { TableItem } from '../tables/listed-records';
import { createExport } from './export-table';
import { TableManager } from './table-manager';

const mostExported = 10_000;

/** Submissions of a bucket. */
export class BucketTableManager extends TableManager {
  private readonly router = inject(Router);
  private readonly route = inject(ActivatedRoute);
  private readonly forms = inject(AddableForms);
  private readonly bucket = this.table.source!;

  /** The list doesn't wait for them, and where nothing can be added nobody asks. */
  private readonly addOptions: Promise<AddOption[]> =
    this.module?.canAdd === false ? Promise.resolve([]) : this.forms.of(this.bucket);
  private readonly canAdd = signal(false);

  constructor() {
    super();
    // canAdd stays false then, and the module isn't asked for values to prefill.
    if (this.module?.canAdd === false) return;
    Promise.all([this.addOptions, this.getPrefilled()]).then(
      ([{ length }, prefilled]) => this.canAdd.set(length > 0 && !!prefilled),
      (error: unknown) => console.warn('BucketTableManager.addOptions', error),
    );
  }

  override get addActionConfig(): true | undefined {
    return this.canAdd() || undefined;
  }

  override async add(): Promise<void> {
    const form = await this.forms.choose(await this.addOptions);
    if (!form) return;
    // $definition comes after the spread, so the chosen form wins over a prefilled value of that
    // name.
    const prefilled = { ...(await this.getPrefilled()), $definition: form.identifier };
    const place = this.module ? ['/', formDataSegment, this.bucket, newSegment] : [newSegment];
    await this.router.navigate([...place, prefilled], { relativeTo: this.route });
  }

  protected override linkTo(item: TableItem): unknown[] {
    if (!this.module) return super.linkTo(item);
    const mode = this.table.detail ? { mode: 'detail' } : {};
    return ['/', formDataSegment, this.bucket, item.id, mode];
  }

  protected override createDownload() {
    const createSource = () => {
      // The export keeps search and filters but drops the sorting of the list.
      const { sort: _, ...inputs } = this.inputs;
      return this.createSource(inputs);
    };
    // The base class calls this from a field initialiser, when `bucket` has no value yet. Hence
    // the source is read from the table again.
    return createExport(this.table, this.table.source!, createSource, mostExported);
  }

  /**
   * Without a module, or without its getFilterLink, this is {}, which is truthy and allows adding.
   * A link that resolves to undefined passes through and keeps canAdd false.
   */
  private getPrefilled(): Promise<Record<string, string> | undefined> {
    return this.module?.getFilterLink?.() ?? Promise.resolve({});
  }
}
