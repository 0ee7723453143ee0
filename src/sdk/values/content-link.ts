/*
 * Describes a link to some content as a form stores it, and checks unknown values against that
 * shape.
 */
import { LinkContentType } from '../definitions/content-enums';
import { isBoolean, isDictionary, isOptionalType, isString, isValueOfStringEnumType } from '../guards';

export interface ContentLinkFormData {
  type: LinkContentType;
  id: string;
  label: string;
  fileType?: string;
  useViewer?: boolean;
}

const isLinkContentType = isValueOfStringEnumType(LinkContentType);

/**
 * The optional keys may be absent, but one of the wrong type refuses the whole link. Additional
 * keys do no harm.
 */
export function isContentLinkFormData(value: unknown): value is ContentLinkFormData {
  return (
    isDictionary(value) &&
    isLinkContentType(value['type']) &&
    isString(value['id']) &&
    isString(value['label']) &&
    isOptionalType(value['fileType'], isString) &&
    isOptionalType(value['useViewer'], isBoolean)
  );
}
