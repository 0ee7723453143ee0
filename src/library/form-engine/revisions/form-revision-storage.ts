/*
 * Fetches the revisions of a record, sorts them and keeps the list until it is cleared or replaced
 * by a later load. Callers that overlap await one shared promise. That promise is also a ticket:
 * its result is stored only while it is still the current one.
 */
import { Service, inject } from '@angular/core';
import { Client, FormData, FormDataClient, ProjectContentOptions } from '@sdk';

/** The past revisions of one record, oldest first. */
@Service({ autoProvided: false })
export class FormRevisionStorage {
  private readonly client = inject(Client, { optional: true });
  private readonly options = inject(ProjectContentOptions, { optional: true });
  private loaded?: FormData[];
  private loading?: Promise<FormData[]>;

  get revisions(): FormData[] | undefined {
    return this.loaded;
  }

  /** Also drops what a running load will bring. */
  clear(): void {
    this.loaded = undefined;
    this.loading = undefined;
  }

  /** Sections that ask at the same time share one load. */
  async loadRevisionsByFormData(formData: FormData): Promise<void> {
    const loading = (this.loading ??= this.load(formData));
    try {
      const revisions = await loading;
      if (loading === this.loading) this.loaded = revisions;
    } finally {
      // Runs after a failure too, so that the next call loads anew instead of awaiting the same
      // rejection.
      if (loading === this.loading) this.loading = undefined;
    }
  }

  private async load({ _bucket, id }: FormData): Promise<FormData[]> {
    // Comes before the checks below: a record without bucket or id gets an empty list even where
    // nothing was injected.
    if (!_bucket || !id) return [];
    const { client, options } = this;
    const problem = 'FormRevisionStorage - cannot get revision data without';
    if (!client) throw new Error(`${problem} Client`);
    if (!options) throw new Error(`${problem} ProjectContentOptions`);
    const { projectId, preview } = options;
    const revisions = await new FormDataClient(client, { projectId, preview, bucket: _bucket }).getRevisions(
      id,
    );
    return revisions.sort(byRevision);
  }
}

/** Revisions read "3-abc": the number counts. */
function byRevision({ _rev: a = '' }: FormData, { _rev: b = '' }: FormData): number {
  // "10-a" follows "9-b" because 10 - 9 is above 0, while text order would put it first. A missing
  // _rev counts as 0.
  return (parseInt(a) || 0) - (parseInt(b) || 0) || a.localeCompare(b);
}
