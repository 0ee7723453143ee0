import { Service, inject } from '@angular/core';
import {
  Compound,
  Definition,
  ErrorType,
  FieldType,
  KnError,
  PublishedContent,
  Query,
  RequestOptions,
  isNotNull,
  isDictionary,
} from '@sdk';
import { RuntimeDefinition, RuntimeField } from '@library/data/runtime-definition';
import { RuntimeDefinitionAdapter } from '@library/form-engine/definition/runtime-definition-adapter';
import { foundItems } from './links/found-items';
import { PublishedPage, RuntimeDefinitionTransformer, RuntimePage } from './runtime-definition-transformer';

/** A view or an item of a collection, ready to be shown. */
export interface CompoundContent {
  definition: RuntimeDefinition;
  compound: Compound;
}

export interface PageContent {
  page: RuntimePage;
}

/** An item that a list of links names; the item's own values join it when it is shown. */
export type ContentLink = Pick<Compound, 'id'> & Record<string, unknown>;

/** What a list of links shows. */
export interface LinkedItems {
  /** Of the collection that the items are in. */
  fields: RuntimeField[];
  items: ContentLink[];
}

/** Servers refuse addresses that are much longer. */
const idsPerQuery = 100;

/** Fetches published content with its definition. Lists of links ask for their items when they are shown. */
@Service()
export class ContentDisplayService {
  private readonly content = inject(PublishedContent);
  private readonly runtimeDefinitionAdapter = inject(RuntimeDefinitionAdapter);
  private readonly runtimePageAdapter = inject(RuntimeDefinitionTransformer);

  async getView(id: string, options?: RequestOptions): Promise<CompoundContent> {
    const definition = found(await this.content.getViewDefinition(id, options), 'getView', id);
    return this.adapt(definition, found(await this.content.getView(id, options), 'getView', id));
  }

  async getPage(id: string, options?: RequestOptions): Promise<PageContent> {
    const page = found(await this.content.getPage(id, options), 'getPage', id);
    return { page: this.runtimePageAdapter.transform(page) };
  }

  async getCollectionItem(
    collection: string,
    id: string | number,
    options?: RequestOptions,
  ): Promise<CompoundContent> {
    const definition = await this.getCollectionDefinition(collection, options);
    const item = await this.content.getCollectionItem(collection, id, options);
    return this.adapt(definition, found(item, 'getCollectionItem', `${collection}/${id}`));
  }

  /** With the items of all its lists, for whoever needs the whole at once. */
  renderPage(page: PublishedPage | RuntimePage): Promise<PageContent> {
    return this.updatePageLinks(page);
  }

  /** As whole. Leaves the given compound as it is. */
  renderCompound(definition: Definition | RuntimeDefinition, compound: Compound): Promise<CompoundContent> {
    return this.updateCompoundLinks(definition, structuredClone(compound));
  }

  async updateCompoundLinks(
    definition: Definition | RuntimeDefinition,
    compound = {} as Compound,
  ): Promise<CompoundContent> {
    const adapted = await this.runtimeDefinitionAdapter.transform(definition);
    const valueOf = ({ identifier }: RuntimeField) => identifier && compound[identifier];
    return { definition: { ...adapted, fields: await this.linkItems(adapted.fields, valueOf) }, compound };
  }

  async updatePageLinks(published: PublishedPage | RuntimePage): Promise<PageContent> {
    const page = this.runtimePageAdapter.transform(published);
    page.fields = await this.linkItems(page.fields, ({ value }) => value);
    return { page };
  }

  /** Adds to each link the values of its item. A link whose item is gone stays as it is, and is marked. */
  async convertLinksToCompounds(
    collection: string,
    links: ContentLink[],
    options?: RequestOptions,
  ): Promise<ContentLink[]> {
    const ids = links.map(({ id }) => id);
    const questions: Promise<Compound[]>[] = [];
    for (let start = 0; start < ids.length; start += idsPerQuery) {
      const query = new Query().in('id', ids.slice(start, start + idsPerQuery));
      questions.push(this.content.queryCollection(collection, query, options));
    }
    const items = (await Promise.all(questions)).flat();
    const itemsById = new Map(items.map((item) => [item.id, item]));
    for (const link of links) foundItems.set(link, itemsById.has(link.id));
    return links.map((link) => Object.assign(link, itemsById.get(link.id)));
  }

  /** Nothing when the collection is gone, or kept from the user: the rest can still be shown. */
  async getLinkedItems(
    collection: string,
    links: ContentLink[],
    options?: RequestOptions,
  ): Promise<LinkedItems | null> {
    try {
      const [definition, items] = await Promise.all([
        this.getCollectionDefinition(collection, options),
        this.convertLinksToCompounds(collection, links, options),
      ]);
      return { fields: (await this.runtimeDefinitionAdapter.transform(definition)).fields, items };
    } catch (error) {
      if (error instanceof KnError && unreadable.includes(error.type)) return null;
      throw error;
    }
  }

  private async adapt(definition: Definition, compound: Compound): Promise<CompoundContent> {
    return { definition: await this.runtimeDefinitionAdapter.transform(definition), compound };
  }

  private async linkItems(
    fields: RuntimeField[],
    valueOf: (field: RuntimeField) => unknown,
  ): Promise<RuntimeField[]> {
    const linked = await Promise.all(fields.map((field) => this.linkItemsOf(field, valueOf(field))));
    return linked.filter(isNotNull);
  }

  private async linkItemsOf(field: RuntimeField, links: unknown): Promise<RuntimeField | null> {
    const { type, definitionIdentifier: collection } = field;
    if (type !== FieldType.LinkList || !collection || !Array.isArray(links) || !links.length) return field;
    const linked = await this.getLinkedItems(collection, links.filter(isDictionary) as ContentLink[]);
    return linked && Object.assign(field, { fields: linked.fields });
  }

  private async getCollectionDefinition(id: string, options?: RequestOptions): Promise<Definition> {
    return found(await this.content.getCollectionDefinition(id, options), 'getCollectionDefinition', id);
  }
}

const unreadable = [ErrorType.Forbidden, ErrorType.NotFound];

/** Content that is read from the device may be missing without a word. */
function found<Content>(content: Content | null | undefined, operation: string, id: string): Content {
  if (content) return content;
  throw new KnError(`ContentDisplayService.${operation}: nothing found for '${id}'`, ErrorType.NotFound);
}
