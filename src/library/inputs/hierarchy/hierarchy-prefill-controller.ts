import { HierarchyUnitExtended, isHierarchyPath } from '@sdk';
import { HierarchyFunctions, UnitReference } from '@library/foundation/hierarchy/hierarchy-functions';
import { HierarchyUnitLoader } from '@library/foundation/hierarchy/hierarchy-unit-loader';

export interface UnitsAndCommonAncestor {
  units: HierarchyUnitExtended[];
  /** The only unit, or the deepest that all lie in; never the root. */
  ancestor: HierarchyUnitExtended | null;
}

/** Finds the units that a value names, in whatever shape, and the one that sums them up. */
export class HierarchyPrefillController {
  constructor(
    private readonly loader: Pick<HierarchyUnitLoader, 'getUnit'>,
    /** Only units below it count. */
    private readonly ceiling?: UnitReference,
  ) {}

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
    const ceiling = HierarchyFunctions.getCeilingId(this.ceiling);
    const below = units.filter((unit) => !ceiling || HierarchyFunctions.isDescendantOf(unit, ceiling));
    if (!ceiling || below.length === units.length) return below;
    // No path holds the root, which a ceiling may name by its own id.
    const unit = await this.loader.getUnit(ceiling);
    return unit && !unit.parentId ? units : below;
  }

  private async getCommonAncestor(units: HierarchyUnitExtended[]): Promise<HierarchyUnitExtended | null> {
    const [first, ...others] = units;
    if (!first) return null;
    if (!others.length) return first.parentId ? first : null;
    const shared = first.path.findLast(({ id }, depth) => others.every(({ path }) => path[depth]?.id === id));
    return (shared && (await this.loader.getUnit(shared.id))) ?? null;
  }
}
