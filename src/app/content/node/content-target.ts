import { ActivatedRouteSnapshot } from '@angular/router';
import { paramsOf } from '@app/core/address-params';
import { firstNewSegment, formerNewSegment, modulePositionParam, newSegment } from '@app/core/route-segments';
import { ContentType, StructureNode, TableSourceType } from '@sdk';
import { ContentTarget, ContentTypeName, ListedRecords } from './content-screen';
import { findMarkedType, findNodeTarget, namesContent } from './node-target';

const newSegments = [newSegment, formerNewSegment, firstNewSegment];

type Address = Pick<ActivatedRouteSnapshot, 'data' | 'params' | 'url'> &
  Partial<Pick<ActivatedRouteSnapshot, 'routeConfig'>>;

/** Content in whose screen other content opens. */
export interface OuterContent extends ContentTarget {
  records?: ListedRecords;
}

interface Surroundings {
  /** That of the navigation which leads there. */
  node?: StructureNode | null;
  outer?: OuterContent | null;
  /** With which the navigation leads to the same content. */
  getTags?: (identifier: string) => string[] | undefined;
  /** What only the project knows. */
  getContentType: (identifier: string) => Promise<ContentTypeName | undefined>;
}

/** What an address means to show. Nothing when the user was asked, and has turned away. */
export async function findContentTarget(
  address: Address,
  { node, outer, getTags, getContentType }: Surroundings,
): Promise<ContentTarget | undefined> {
  if (namesContent(address)) return findNamed(address);
  if (outer?.records) return findRecord(address, outer, outer.records);
  const { id, identifier } = paramsOf(address) as Record<string, string | undefined>;
  if (outer?.type === ContentType.Collection) {
    return { type: ContentType.CollectionItem, identifier: outer.identifier, id };
  }
  if (outer?.type === 'custom/sign-in') return { type: 'signIn', id };
  if (node)
    return findNodeTarget({
      ...node,
      definitionIdentifier: node.definitionIdentifier ?? identifier,
      id: node.id ?? id,
    });
  if (!identifier) return { identifier, id };
  const tags = getTags?.(identifier);
  const type = findMarkedType({ identifier, tags }) ?? (await getContentType(identifier));
  return { type, identifier, id, tags };
}

function findNamed(address: Address): ContentTarget {
  const {
    id,
    bucket,
    identifier,
    [modulePositionParam]: position,
    $definition,
  } = paramsOf(address) as Record<string, string | undefined>;
  const type = address.data['contentType'] as ContentTypeName;
  if (type === ContentType.Form && id === newSegment) return { type, bucket, identifier: $definition };
  // A table stands in a page of others, whose record's id it inherits.
  return { type, bucket, identifier, id: type === ContentType.Table ? position : id };
}

/** A record of a table, the detail page of one, or a new record. */
async function findRecord(
  address: Address,
  { identifier }: OuterContent,
  { bucket, sourceType, isForm, chooseForm }: ListedRecords,
): Promise<ContentTarget | undefined> {
  const {
    id,
    mode,
    definitionIdentifier,
    $definition = definitionIdentifier,
  } = paramsOf(address) as Record<string, string | undefined>;
  if (mode === 'detail') return { type: ContentType.Detail, identifier, id, bucket };
  const isNew = newSegments.includes(address.url.at(-1)?.path ?? '');
  const record = isNew ? {} : { id };
  if (sourceType === TableSourceType.Users) return { type: 'user', ...record };
  if (sourceType === TableSourceType.Company) return { type: 'company', ...record };
  // Links of earlier releases name the form of a new record in the place of a record.
  const form = isNew ? ($definition ?? (await chooseForm())) : (await isForm(id!)) ? id : undefined;
  if (form) return { type: ContentType.Form, identifier: form };
  return isNew ? undefined : { type: ContentType.Form, bucket, id };
}
