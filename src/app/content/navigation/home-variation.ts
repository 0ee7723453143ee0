import { Roles, isPublishedFor } from '@library/foundation/forms/roles';
import { StructureNode, StructureVariation } from '@sdk';

/** The home page that is meant for these roles, where the project has several. */
export function findVariation(root: StructureNode, roles: Roles | undefined): StructureVariation | undefined {
  return root.variations?.find((variation) => isPublishedFor(roles, variation.roles));
}

/** Everything about the home page is the variation's, also what it leaves out. */
export function applyVariation(root: StructureNode, variation: StructureVariation): StructureNode {
  const { name, type, definitionIdentifier, definitionLabel, id, roles, bucketOptions, tags } = variation;
  return { ...root, name, type, definitionIdentifier, definitionLabel, id, roles, bucketOptions, tags };
}
