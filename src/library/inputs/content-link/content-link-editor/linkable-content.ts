/*
 * Looks up forms and pages through `PublishedContent` and brings both into one shape, an
 * identifier with a name, so that callers need not know how the two differ. A type that is neither
 * gets an empty list or no name, without a request. Failed requests aren't caught here: they
 * reject to the caller.
 */
import { LinkContentType, PublishedContent, Query } from '@sdk';
import { LinkedContent } from './link-target';

type Compound = Awaited<ReturnType<PublishedContent['getPage']>>;

/** The forms and pages of the project that a link can lead to. */
export class LinkableContent {
  constructor(private readonly content: PublishedContent) {}

  async find(type: LinkContentType, text?: string): Promise<LinkedContent[]> {
    // An empty text counts as none, so everything is asked for without a query.
    const query = text ? new Query().q(text) : undefined;
    if (type === LinkContentType.Form) {
      const forms = await this.content.queryForms(query);
      return forms.map(({ identifier, label }) => ({ identifier, name: label }));
    }
    return type === LinkContentType.Page ? (await this.content.queryPages(query)).map(toContent) : [];
  }

  async getName(type: LinkContentType, id: string): Promise<string | undefined> {
    if (type === LinkContentType.Form) return (await this.content.getForm(id)).label;
    return type === LinkContentType.Page ? toContent(await this.content.getPage(id)).name : undefined;
  }
}

function toContent(page: Compound): LinkedContent {
  return { identifier: page['identifier'] as string, name: page['_title'] as string };
}
