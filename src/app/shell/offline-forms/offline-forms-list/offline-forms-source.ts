/*
 * Each load reads the stored submissions afresh and emits either them or the error on the
 * inherited stream, so a failed read arrives there instead of rejecting.
 */
import { QueuedForm } from '@app/content/queue/queue-database';
import { TableDataSource } from '@library/filters-tables/table/table-data-source';
import { StoredForms } from '../stored-forms';

/** The whole queue as one page. */
export class OfflineFormsSource extends TableDataSource<QueuedForm> {
  constructor(private readonly stored: StoredForms) {
    super();
  }

  async load(): Promise<void> {
    try {
      this.stream.next({ data: await this.stored.list() });
    } catch (error) {
      this.stream.next({ error });
    }
  }
}
