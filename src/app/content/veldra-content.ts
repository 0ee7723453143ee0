import { Service, inject } from '@angular/core';
import {
  Client,
  ContentClient,
  Definition,
  ProjectContentOptions,
  RequestOptions,
  Table,
  TenantClient,
} from '@sdk';

/** What the project has published, as every screen reads it. */
@Service()
export class VeldraContent extends ContentClient {
  constructor() {
    super(inject(Client), inject(TenantClient), inject(ProjectContentOptions));
  }

  override getForm(id: string, version?: number, options?: RequestOptions): Promise<Definition> {
    console.warn('VeldraContent.getForm - deprecated, use VeldraFormService instead');
    return super.getForm(id, version, options);
  }

  /** A detail without a title is none. */
  override async getTable(id: string, options?: RequestOptions): Promise<Table> {
    const { detail, ...table } = await super.getTable(id, options);
    return detail?.title ? { ...table, detail } : table;
  }
}
