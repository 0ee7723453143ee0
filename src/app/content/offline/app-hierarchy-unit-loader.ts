import { Service, inject } from '@angular/core';
import { StoredContext } from '@app/core/context/stored-context';
import { Epoch } from '@app/core/epoch';
import { Authentication } from '@app/core/session/auth-service';
import { KnHierarchyUnitLoader } from '@library/inputs/hierarchy/kn-hierarchy-unit-loader';
import { HierarchyUnitExtended, judgeFailure, patience, withPatience } from '@sdk';

/** Knows the user's own units without a network, too: forms fill them in. */
@Service()
export class AppHierarchyUnitLoader extends KnHierarchyUnitLoader {
  private readonly auth = inject(Authentication);
  private readonly context = inject(StoredContext);
  private readonly epoch = inject(Epoch);

  override async getUnit(id: string): Promise<HierarchyUnitExtended | undefined> {
    const kept = this.context.units?.find((unit) => unit.id === id);
    if (!kept) return super.getUnit(id);
    try {
      return await withPatience(() => super.getUnit(id), { patience: patience.dispensable });
    } catch (failure) {
      if (judgeFailure(failure) === 'refused') throw failure;
      return kept;
    }
  }

  /** One by one: only then the platform tells whether others lie below. What is kept stays when that fails. */
  async keepOwn(): Promise<void> {
    const isCurrent = this.epoch.begin();
    const ids = this.auth.userInfo?.unitPaths?.flatMap((path) => path.at(-1)?.id ?? []) ?? [];
    try {
      const units = await Promise.all(ids.map((id) => super.getUnit(id)));
      if (isCurrent()) this.context.units = units.filter((unit) => !!unit);
    } catch (error) {
      console.warn('The units on the device stay as they were', error);
    }
  }
}
