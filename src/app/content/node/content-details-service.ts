/*
 * Looks an identifier up in the record that PublishedContent supplies, and passes on the type
 * found there.
 */
import { Service, inject } from '@angular/core';
import { PublishedContent, RequestOptions } from '@sdk';
import { ContentTypeName } from './content-screen';

/** Knows what kind of content the project's identifiers name. */
@Service()
export class ContentDetailsService {
  private readonly content = inject(PublishedContent);

  async getContentType(identifier: string, options?: RequestOptions): Promise<ContentTypeName | undefined> {
    const identifiers = await this.content.getIdentifiers(options);
    // An identifier that the record lacks gives undefined; a failed request rejects.
    return identifiers[identifier]?.type as ContentTypeName | undefined;
  }
}
