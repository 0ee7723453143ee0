/*
 * Checks unknown values at run time and narrows their type, the texts by lookup in fixed lists.
 */
import { ElementRef } from '@angular/core';

/**
 * The union type is derived from this list, so an entry added here reaches the type and its guard
 * alike.
 */
const lozengeColours = ['success', 'accent', 'info', 'warning', 'error', 'default'] as const;
export type LozengeColour = (typeof lozengeColours)[number];

const linkTargets = ['_blank', '_self', '_parent', '_top'] as const;
export type LinkTarget = (typeof linkTargets)[number];

/**
 * includes compares exactly, so 'Success' is refused although 'success' is listed.
 */
export const isLozengeColour = (value: unknown): value is LozengeColour =>
  (lozengeColours as readonly unknown[]).includes(value);

export const isLinkTarget = (value: unknown): value is LinkTarget =>
  (linkTargets as readonly unknown[]).includes(value);

/** True for the framework's wrapper of an element, not for the element itself. */
export const isElementReference = (value: unknown): value is ElementRef<Element> =>
  value instanceof ElementRef;
