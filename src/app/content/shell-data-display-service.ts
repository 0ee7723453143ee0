/*
 * Decides for each value whether it is a link to content that this application has a screen for.
 * Such a link gets a router address made of its id; every other value goes to the base class
 * unchanged.
 */
import { Service, inject } from '@angular/core';
import { DataDisplayInfo } from '@library/data/display/data-display-info';
import { DataDisplayValue } from '@library/data/display/data-display-value';
import { getContentLinkDisplay } from '@library/display/content-link-text';
import { KnDataDisplayService } from '@library/display/kn-data-display-service';
import { ContentLinkFormData, ContentType, DataType, LinkContentType, isContentLinkFormData } from '@sdk';
import { ContentKinds } from './node/content-kinds';

/**
 * Url has no counterpart here, so the lookup gives undefined and such links are left to the base
 * class.
 */
const contentTypes: Partial<Record<LinkContentType, ContentType>> = {
  [LinkContentType.Form]: ContentType.Form,
  [LinkContentType.Page]: ContentType.Page,
};

/** Lets links in records lead to the content that the application can show. */
@Service()
export class ShellDataDisplayService extends KnDataDisplayService {
  private readonly kinds = inject(ContentKinds);

  override displayAsDataDisplayValue(
    value: unknown,
    info: DataDisplayInfo = {},
  ): DataDisplayValue | undefined {
    if (info.type === DataType.Link && isContentLinkFormData(value) && this.shows(value)) {
      const label = getContentLinkDisplay(value, (key) => this.translations.instant(key), info.hideType);
      return { label, routerLink: ['/', value.id] };
    }
    return super.displayAsDataDisplayValue(value, info);
  }

  private shows({ type }: ContentLinkFormData): boolean {
    const contentType = contentTypes[type];
    // The in operator asks only whether a kind is registered under that name, without loading it.
    return !!contentType && contentType in this.kinds;
  }
}
