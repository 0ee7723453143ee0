/*
 * Turns a kind of content and its options into a screen, which is a component together with the
 * inputs it is given. `create` picks the branch by type, and the branch fetches data and component
 * side by side. A type without a branch ends in the same `NotFound` as a form that nothing
 * identifies.
 */
import { Service, inject } from '@angular/core';
import { ContentType, ErrorType, KnRequestError } from '@sdk';
import { KnContentDataResolver } from '../kn-content-data-resolver';
import { ContentOptions, ContentScreen, ContentTypeName } from './content-screen';
import { KnContentComponentSelector } from './kn-content-component-selector';

/** Each kind of published content has its branch here. */
@Service()
export class ShellContentComponentFactory {
  private readonly data = inject(KnContentDataResolver);
  private readonly screens = inject(KnContentComponentSelector);

  async create(type: ContentTypeName, options: ContentOptions): Promise<ContentScreen> {
    switch (type) {
      case ContentType.Form:
        return this.createForm(options);
      default:
        throw new KnRequestError('', ErrorType.NotFound);
    }
  }

  private async createForm({ identifier, bucket, id }: ContentOptions): Promise<ContentScreen> {
    const load = async () => {
      // A stored record goes first: with `bucket`, `id` and `identifier` all given, the record is
      // read and `identifier` stays unused.
      if (bucket && id) return this.data.getFormData(bucket, String(id));
      if (identifier) return { definition: await this.data.getForm(identifier) };
      throw new KnRequestError('', ErrorType.NotFound);
    };
    const [data, component] = await Promise.all([load(), this.screens.getFormComponent()]);
    return { component, inputs: { ...data, title: data.definition.label } };
  }
}
