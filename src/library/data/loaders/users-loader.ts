/*
 * Loads users through a UsersClient, with the list handling of QueryLoader. Fetching one user
 * depends on which property the source maps to the seed's id.
 */
import { Query, RequestOptions, UsersClient } from '@sdk';
import { ExpressionParser } from '@library/expressions/expression-parser';
import { DATA_SEED_ID } from '@library/foundation/records/data-seed-keys';
import { UserInfoField } from '@library/foundation/records/user-info-field';
import { DataSourceConverter } from '../sources/data-source-converter';
import { UsersSourceConfig } from '../sources/source-config';
import { DataLoaderOptions } from './data-loader';
import { QueryLoader } from './query-loader';

export class UsersLoader extends QueryLoader<UsersSourceConfig> {
  constructor(
    sourceConfig: UsersSourceConfig,
    config: DataLoaderOptions | undefined,
    readonly usersClient: UsersClient,
    dataSourceConverter: DataSourceConverter,
    expressionParser: ExpressionParser,
  ) {
    super(sourceConfig, config, dataSourceConverter, expressionParser);
  }

  protected query(query: Query, options: RequestOptions) {
    return this.usersClient.query(query, options);
  }

  protected getItem(id: string) {
    // The id passed in is a seed's _id, so it must be looked up by the property it was taken from.
    // With outputs { _id: 'username' }, 'supervisor' goes to getByUsername; with another mapping
    // the value is used as the user id.
    const isNamed = this.sourceConfig.mappings.some(
      ({ to, from }) => to === DATA_SEED_ID && from === UserInfoField.Username,
    );
    return isNamed ? this.usersClient.getByUsername(id) : this.usersClient.get(id);
  }
}
