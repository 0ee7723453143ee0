import { Service } from '@angular/core';
import { BucketSchema, ClaimConfig, Definition, Role, judgeFailure, RequestOptions } from '@sdk';
import { SharedRequest } from '@library/foundation/shared-request';

/** Lets all who need the same resource share one load; only a refusal stands for those who ask later. */
class SharedLoads<T> {
  private readonly loads = new Map<string, SharedRequest<T>>();

  get(load: (signal: AbortSignal) => Promise<T>, id = '', options?: RequestOptions): Promise<T> {
    const known = this.loads.get(id);
    if (known && !known.isGivenUp) return known.join(options?.signal);
    const started = new SharedRequest(load);
    this.loads.set(id, started);
    started.answer.catch((error: unknown) => {
      if (judgeFailure(error) !== 'refused' && this.loads.get(id) === started) this.loads.delete(id);
    });
    return started.join(options?.signal);
  }

  clear(): void {
    this.loads.clear();
  }
}

/** What the adapters loaded since the main area was entered. */
@Service()
export class DataDescriptorAdapterCache {
  readonly collections = new SharedLoads<Definition | undefined>();
  readonly schemas = new SharedLoads<BucketSchema | undefined>();
  readonly formsInfo = new SharedLoads<Definition[]>();
  readonly roles = new SharedLoads<Role[]>();
  readonly userClaims = new SharedLoads<ClaimConfig[]>();

  reset(): void {
    for (const loads of Object.values(this) as SharedLoads<unknown>[]) loads.clear();
  }
}
