import { formDataSegment, nodeSegment } from '@app/core/route-segments';
import { StructureNode } from '@sdk';
import { getNodeContent } from './node-kinds';

/** What a link from outside can name. */
export interface RouteInfo {
  tenant?: string;
  projectId?: string;
  nodeId?: string;
  bucket?: string;
  id?: string;
}

/** The route of a node; headings and links to elsewhere have none. */
export function nodeToCommands(node: StructureNode | null | undefined): string[] | null {
  const segments = node && getNodeContent(node)?.address;
  return segments ? ['/', nodeSegment, node.nodeId, ...segments] : null;
}

export function routeInfoToCommands({ tenant, projectId, nodeId, bucket, id }: RouteInfo = {}):
  string[] | null {
  if (!tenant || !projectId) return null;
  if (nodeId) return ['/', nodeSegment, nodeId];
  if (!bucket) return null;
  return id ? ['/', formDataSegment, bucket, id] : ['/', bucket];
}

/** Of other sites, and of whom to call or to write to. */
export const isOutside = (address: string): boolean => /^(https?:\/\/|tel:|mailto:|sms:)/i.test(address);

/** An address that a browser can open, though its author left out the scheme. */
export function linkify(address: string | null | undefined): string | null {
  if (!address) return null;
  return isOutside(address) ? address : `http://${address}`;
}
