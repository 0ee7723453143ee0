import { ContentVersion } from '@sdk';
import { storeShapes } from './content-stores';

export enum ContentVersionState {
  /** Its database is gone. */
  Previous = 'Previous',
  Active = 'Active',
  /** Its installation has begun. */
  Next = 'Next',
  Delete = 'Delete',
}

/** What a project shows depends on who looks: each user of a device has content of their own. */
export interface ContentOwner {
  tenant: string;
  userId: string;
  projectId: string;
}

/** One version of a project's content on the device. */
export interface ContentInfo extends ContentOwner, ContentVersion {
  state: ContentVersionState;
  /** That of its database; absent on the first. */
  shape?: number;
  /** What the user might read when it was made, in short; absent on that of earlier releases. */
  rights?: string;
}

/**
 * How the content lies in its database. Devices install anew what they hold in an earlier shape, and read it until then.
 */
export const contentShape = Math.max(...Object.values(storeShapes));

/** No part of it can hold the separator, so that two of them never share a database. */
export function getContentKey({ userId, projectId, name, shape = 1, rights }: ContentInfo): string {
  const parts = [userId, projectId, name, ...(shape > 1 ? [shape] : []), ...(rights ? [rights] : [])];
  return parts.map(encodeURIComponent).join('/');
}

export function getContentDbName(info: ContentInfo): string {
  return `content-${info.tenant}/${getContentKey(info)}`;
}

/** Who has turned the preview off must not go on with what is not published. */
export function isUsable(info: ContentVersion | undefined, isPreviewMode: boolean): boolean {
  return !!info && (isPreviewMode || !info.preview);
}

type Version = ContentVersion & Pick<ContentInfo, 'shape' | 'rights'>;

/**
 * Whether `latest` has to take the place of what is installed. A release comes after all previews of its version, and
 * other rights show other parts of the same one.
 */
export function isUpdate(latest: Version, current: Version | undefined, isPreviewMode: boolean): boolean {
  if (!isUsable(latest, isPreviewMode)) return false;
  if (!current || !isUsable(current, isPreviewMode)) return true;
  const rank = ({ preview }: ContentVersion) => preview || Infinity;
  if ((latest.shape ?? 1) > (current.shape ?? 1)) return true;
  // A device may hold content without a version, from when any answer counted as one.
  if (latest.version !== current.version) return !(latest.version < current.version);
  if (rank(latest) !== rank(current)) return rank(latest) > rank(current);
  return latest.rights !== current.rights;
}
