/*
 * Offers the tables below a record as modules, by position, and works out which value ties new
 * entries to that record. The roles of the user decide whether a module is given out at all. The
 * tie is found in the filter of the module: its expression is resolved against the context of the
 * page and stored under the field of the linked table.
 */
import { inject } from '@angular/core';
import { DataType, PublishedContent, TableDetailModule, coerceDataToTarget } from '@sdk';
import { Authentication } from '@app/core/session/auth-service';
import { DataDescriptorService } from '@library/data/descriptors/data-descriptor-service';
import { ExpressionParser } from '@library/expressions/expression-parser';
import { RoleFunctions } from '@library/foundation/forms/role-functions';
import { TableModules } from '../tables/table-modules';
import { ModuleInfo } from '../tables/table-page-config';
import type { DetailContextProvider } from './detail-context';
import { findFilterLink, findLinkedField } from './find-filter-link';

/** The tables that belong to one record. */
export class DetailModules implements TableModules {
  private readonly content = inject(PublishedContent);
  private readonly descriptors = inject(DataDescriptorService);
  private readonly expressions = inject(ExpressionParser);
  private readonly userInfo = inject(Authentication).userInfo;

  constructor(
    readonly modules: readonly TableDetailModule[],
    private readonly context: DetailContextProvider,
    readonly title?: string,
  ) {}

  get identifiers(): string[] {
    return this.modules.map(({ identifier }) => identifier);
  }

  getModule(position: number): ModuleInfo | undefined {
    // A position outside the list and a module that the user's roles do not cover both give
    // undefined. Positions count in the full list, so a withheld module does not shift those after
    // it.
    const module = this.modules[position];
    if (!module || !RoleFunctions.isPublishedFor(this.userInfo?.roles, module.roles)) return undefined;
    const { identifier, canAdd, filter } = module;
    // Adding needs a filter too, as the filter is what connects an added record to this one.
    return {
      identifier,
      canAdd: !!canAdd && !!filter,
      filter,
      context: this.context,
      // Left as a function, so that the linked table is requested when the link is wanted and not
      // when the module is listed.
      getFilterLink: () => this.getFilterLink(module),
    };
  }

  private async getFilterLink({ identifier, filter }: TableDetailModule) {
    const link = findFilterLink(filter);
    const { source } = await this.content.getTable(identifier);
    if (!link || !source) return undefined;
    const whole = link.identifier.slice(0, link.identifier.lastIndexOf('.'));
    // Asks for the part and the whole, such as 'site._id' and 'site', because `findLinkedField`
    // may settle on either.
    const described = await this.descriptors.getBucketDataDescriptor(source, [link.identifier, whole]);
    const field = described && findLinkedField(link.identifier, described.propertyDescriptorsMap);
    const place = `DetailModules: failed to parse ${link.expression}`;
    const value = this.expressions.resolve(link.expression, this.context.get(), undefined, place);
    const text = coerceDataToTarget(value, { type: DataType.String });
    // With the filter 'site._id' and a choice or lookup field 'site', the result is the id as text
    // under 'site'. No known field or an empty text means no link.
    return field && text ? { [field]: text } : undefined;
  }
}
