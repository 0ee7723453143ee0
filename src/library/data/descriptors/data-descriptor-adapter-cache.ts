import { Service } from '@angular/core';
import { BucketSchema, ClaimConfig, Definition, Role, judgeFailure } from '@sdk';

/** Lets all who need the same resource share one load; only a refusal stands for those who ask later. */
class SharedLoads<T> {
  private readonly loads = new Map<string, Promise<T>>();

  get(load: () => Promise<T>, id = ''): Promise<T> {
    const known = this.loads.get(id);
    if (known) return known;
    const started = load();
    this.loads.set(id, started);
    started.catch((error: unknown) => {
      if (judgeFailure(error) !== 'refused' && this.loads.get(id) === started) this.loads.delete(id);
    });
    return started;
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
