import { StructureNodeType } from '../definitions/content-enums';

/** A node of the navigation that a project publishes. */
export interface StructureNode {
  /** "0" on the root. */
  nodeId: string;
  type: StructureNodeType;
  name?: string;
  definitionIdentifier?: string;
  definitionLabel?: string;
  /** The page, collection item or asset that the node opens. */
  id?: string | number;
  /** A list, or names separated by commas; without any, everybody. */
  roles?: string[] | string;
  tags?: string[];
  /** The tables of a dashboard. */
  bucketOptions?: StructureBucketOption[];
  /** Shown by a dashboard whose tables are all empty. */
  emptyMessage?: string;
  /** On links and embedded pages. */
  url?: string;
  /** What the address of an embedded page is given. */
  args?: StructureArgument[];
  /** Home pages by role; only on the root. */
  variations?: StructureVariation[];
  children?: StructureNode[];
}

export interface StructureBucketOption {
  /** A table. */
  identifier: string;
  pageSize?: number;
  roles?: string[] | string;
}

export interface StructureArgument {
  key: string;
  value?: unknown;
  /** The value is an expression that gives it. */
  isExpression?: boolean;
}

export type StructureVariation = Pick<
  StructureNode,
  'roles' | 'name' | 'type' | 'definitionIdentifier' | 'definitionLabel' | 'id' | 'bucketOptions' | 'tags'
>;
