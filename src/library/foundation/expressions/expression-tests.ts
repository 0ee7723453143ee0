import { isStringTrimmedNotEmpty } from '@sdk';
import { Regexps } from '../regexps';

const identifierPath = /^[\p{L}_][\p{L}\p{N}_]*(\.[\p{L}_][\p{L}\p{N}_]*)*$/u;
const reservedWords = new Set(['false', 'true', 'and', 'not', 'or', 'in', 'null']);

/** Whether the text holds expressions in double braces. */
export function isTemplateExpression(text: unknown): text is string {
  return isStringTrimmedNotEmpty(text) && Regexps.REGEXP_TEMPLATE_EXPRESSION.test(text);
}

/** Whether the text is nothing but the path of a property. */
export function isIdentifierExpression(text: string | null | undefined): boolean {
  return !!text && identifierPath.test(text) && !reservedWords.has(text);
}
