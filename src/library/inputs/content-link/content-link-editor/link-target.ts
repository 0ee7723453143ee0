import { ContentLinkFormData, FileData, LinkContentType, isString } from '@sdk';

/** A form or a page. */
export interface LinkedContent {
  identifier: string;
  name?: string;
}

/** What a link leads to, as the input for its type holds it: one file, a form or a page, or a web address. */
export type LinkTarget = FileData[] | LinkedContent | string;

export function toTarget({ type, id, label, fileType }: ContentLinkFormData): LinkTarget {
  if (type === LinkContentType.Url) return id;
  // Until the content's own name is known, the title stands for it.
  return type === LinkContentType.Attachment
    ? [{ id, name: fileType ?? label }]
    : { identifier: id, name: label };
}

export function toLink(
  { type, label, useViewer }: Pick<ContentLinkFormData, 'type' | 'label' | 'useViewer'>,
  target: LinkTarget,
): ContentLinkFormData {
  if (isString(target)) return { type, label, id: target };
  if (!Array.isArray(target)) return { type, label, id: target.identifier };
  const { id = '', name } = target.at(-1)!;
  return { type, label, id, fileType: name, ...(useViewer && { useViewer }) };
}
