import { Service, inject } from '@angular/core';
import { PublishedContent } from '@sdk';
import { ContentTypeName } from './content-screen';

/** Knows what kind of content the project's identifiers name. */
@Service()
export class ContentDetailsService {
  private readonly content = inject(PublishedContent);

  async getContentType(identifier: string): Promise<ContentTypeName | undefined> {
    const identifiers = await this.content.getIdentifiers();
    return identifiers[identifier]?.type as ContentTypeName | undefined;
  }
}
