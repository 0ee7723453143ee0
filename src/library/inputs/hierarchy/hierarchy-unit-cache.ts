import { Service, inject } from '@angular/core';
import { HierarchyUnitExtended } from '@sdk';
import { HierarchyUnitLoader } from '@library/foundation/hierarchy/hierarchy-unit-loader';

const lifetime = 20 * 60_000;

/** Spares the requests for units that one selector has already read. */
@Service({ autoProvided: false })
export class HierarchyUnitCache {
  private readonly loader = inject(HierarchyUnitLoader);
  private readonly units = new Map<string, HierarchyUnitExtended>();
  /** Enough to show where a unit lies: read among others, it may lack the number of its children. */
  private readonly ancestors = new Map<string, HierarchyUnitExtended>();
  private expiry = 0;

  async getUnit(id: string): Promise<HierarchyUnitExtended | null | undefined> {
    this.forgetOld();
    const unit = this.units.get(id) ?? (await this.loader.getUnit(id));
    if (unit) {
      this.units.set(id, unit);
      this.ancestors.set(unit.id, unit);
    }
    return unit;
  }

  async getUnits(ids: string[]): Promise<HierarchyUnitExtended[]> {
    this.forgetOld();
    const known = ids.flatMap((id) => this.ancestors.get(id) ?? []);
    if (known.length === ids.length) return known;
    const units = await this.loader.getUnits(ids);
    units.forEach((unit) => this.ancestors.set(unit.id, unit));
    return units;
  }

  private forgetOld(): void {
    if (Date.now() < this.expiry) return;
    this.expiry = Date.now() + lifetime;
    this.units.clear();
    this.ancestors.clear();
  }
}
