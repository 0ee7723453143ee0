import { HierarchyUnitExtended, isHierarchyPath, judgeFailure } from '@sdk';
import { HierarchyFunctions, UnitReference } from '@library/foundation/hierarchy/hierarchy-functions';
import { HierarchyUnitLoader } from '@library/foundation/hierarchy/hierarchy-unit-loader';

export interface UnitsAndCommonAncestor {
  units: HierarchyUnitExtended[];
  /** The only unit, or the deepest that all lie in; never the root or the ceiling, where each choice begins. */
  ancestor: HierarchyUnitExtended | null;
}

/** Finds the units that a value names, in whatever shape, and the one that sums them up. */
export class HierarchyPrefillController {
  private readonly ceilingId: string | null;

  constructor(
    private readonly loader: Pick<HierarchyUnitLoader, 'getUnit'>,
    /** Only units below it count. */
    ceiling?: UnitReference,
  ) {
    this.ceilingId = HierarchyFunctions.getCeilingId(ceiling);
  }

  async getUnitsAndCommonAncestor(value: unknown): Promise<UnitsAndCommonAncestor> {
    // A path alone is a list, too: that of the units above its last.
    const ids = HierarchyFunctions.toHierarchyUnitsIds(isHierarchyPath(value) ? [value] : value) ?? [];
    const found = await Promise.all(ids.map((id) => this.loader.getUnit(id)));
    const units = await this.findBelowCeiling(found.filter((unit) => !!unit));
    return { units, ancestor: await this.getCommonAncestor(units) };
  }

  async getUnit(value: unknown): Promise<HierarchyUnitExtended | null> {
    return (await this.getUnitsAndCommonAncestor(value)).ancestor;
  }

  private async findBelowCeiling(units: HierarchyUnitExtended[]): Promise<HierarchyUnitExtended[]> {
    const { ceilingId } = this;
    const below = units.filter((unit) => !ceilingId || HierarchyFunctions.isDescendantOf(unit, ceilingId));
    if (!ceilingId || !units.length || below.length) return below;
    return (await this.isRoot(ceilingId)) ? units : below;
  }

  /** No path holds the root, which a ceiling may name by its own id. */
  private async isRoot(id: string): Promise<boolean> {
    try {
      const unit = await this.loader.getUnit(id);
      return !!unit && !unit.parentId;
    } catch (failure) {
      // The user may not read what lies above his own units.
      if (judgeFailure(failure) === 'refused') return false;
      throw failure;
    }
  }

  private async getCommonAncestor(units: HierarchyUnitExtended[]): Promise<HierarchyUnitExtended | null> {
    const [first, ...others] = units;
    if (!first) return null;
    if (!others.length) return first.parentId ? first : null;
    const shared = first.path.findLast(({ id }, depth) => others.every(({ path }) => path[depth]?.id === id));
    if (!shared || shared.id === this.ceilingId) return null;
    return (await this.loader.getUnit(shared.id)) ?? null;
  }
}
