/*
 * Builds the text of a content link from the translated name of its content type and its own
 * label. The translate function is passed in, so the code works outside an injection context too.
 */
import { ContentLinkFormData, LinkContentType, isStringTrimmedNotEmpty } from '@sdk';
import { CommonTK } from '@library/foundation/dictionaries/common';

type Translate = (key: string) => string;

const typeLabels: Record<LinkContentType, string> = {
  [LinkContentType.Asset]: CommonTK.ContentTypeAssetLabel,
  [LinkContentType.Attachment]: CommonTK.ContentTypeAttachmentLabel,
  [LinkContentType.Form]: CommonTK.ContentTypeFormLabel,
  [LinkContentType.Page]: CommonTK.ContentTypePageLabel,
  [LinkContentType.Url]: CommonTK.ContentTypeUrlLabel,
};

export function linkContentTypeLabel(type: LinkContentType, translate: Translate): string | undefined {
  // A type from stored data may be outside the enum; it then has no key, and undefined is returned
  // without a call to translate.
  const key = typeLabels[type];
  return key && translate(key);
}

/** The label of a link, after what kind of content it leads to. */
export function getContentLinkDisplay(
  { type, label }: Pick<ContentLinkFormData, 'type' | 'label'>,
  translate: Translate,
  withoutType = false,
): string {
  // Blank parts are dropped before joining, so no separator is left hanging: 'Page' and 'Home'
  // give 'Page / Home', an empty label gives 'Page', and nothing at all gives an empty text.
  const parts = [withoutType ? undefined : linkContentTypeLabel(type, translate), label];
  return parts.filter(isStringTrimmedNotEmpty).join(' / ');
}
