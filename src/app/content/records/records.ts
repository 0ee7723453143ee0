import { Injector, Service, inject, runInInjectionContext } from '@angular/core';
import { Config } from '@app/core/config/app-config';
import { FormDataOptions } from '@sdk';
import { BucketRecords } from './bucket-records';

/** The submissions that the platform holds, by bucket. */
@Service()
export class Records {
  private readonly injector = inject(Injector);
  private readonly config = inject(Config).korvane;
  /** Long lists ask for each of their rows. */
  private readonly known = new Map<string, BucketRecords>();

  /** Those of the project that is open now, if no other one is named. */
  of(bucket: string, place: Omit<FormDataOptions, 'bucket'> = this.config): BucketRecords {
    const { projectId, preview } = place;
    const key = JSON.stringify([projectId, preview, bucket]);
    const create = () => new BucketRecords({ projectId, preview, bucket });
    const records = this.known.get(key) ?? runInInjectionContext(this.injector, create);
    this.known.set(key, records);
    return records;
  }
}
