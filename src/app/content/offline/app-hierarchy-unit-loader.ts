import { Service, inject } from '@angular/core';
import { StoredContext } from '@app/core/context/stored-context';
import { Epoch } from '@app/core/epoch';
import { Authentication } from '@app/core/session/auth-service';
import { KnHierarchyUnitLoader } from '@library/inputs/hierarchy/kn-hierarchy-unit-loader';
import { HierarchyUnitExtended, judgeFailure, patience, withPatience } from '@sdk';
import { subDays } from 'date-fns';
import { inTurns } from './in-turns';
import { unlessRefused } from './unless-refused';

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

  /**
   * One by one: only then the platform tells whether others lie below. Those that were read today serve as they are, and
   * what is kept stays where that fails.
   */
  async keepOwn(): Promise<void> {
    const isCurrent = this.epoch.begin();
    const ids = this.auth.userInfo?.unitPaths?.flatMap((path) => path.at(-1)?.id ?? []) ?? [];
    const units = new Map(this.context.units?.map((unit) => [unit.id, unit]));
    const yesterday = subDays(Date.now(), 1).getTime();
    const outdated = ids.filter((id) => (units.get(id)?.readAt ?? 0) < yesterday);
    try {
      await inTurns(outdated, async (id) => {
        const unit = await unlessRefused(super.getUnit(id));
        if (unit) units.set(id, { ...unit, readAt: Date.now() });
        else units.delete(id);
      });
    } catch (error) {
      console.warn('Other units on the device stay as they were', error);
    }
    if (isCurrent()) this.context.units = ids.flatMap((id) => units.get(id) ?? []);
  }
}
