import { inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { AstNode, DataSeed, RequestAnalyticsOrigin, isAbortError } from '@sdk';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { LatestTask } from '@library/foundation/latest-task';
import { ExpressionContext } from '@library/expressions/expression-context';
import { DataLoader } from '@library/data/loaders/data-loader';
import { DataSourceQueryBuilder } from '@library/data/loaders/data-source-query-builder';
import { SourceConfig } from '@library/data/sources/source-config';
import { FormService } from '../form/form-service';
import { FormSettings } from '../form/form-settings';
import { Scope } from '../scope/scope';
import { ScopeManager } from '../scope/scope-manager';
import { whileActionsWait } from './action-patience';
import { FieldWarning } from './field-warning';
import type { FieldNode } from '../field-node/field-node';

/**
 * A field's way to its data source. What fails there is shown below the field, and gives undefined: it is not known
 * then whether there is anything.
 */
export class FieldDataSourceManager {
  readonly requestAnalytics: { origin: string; id: string };
  private readonly scopeManager = inject(ScopeManager);
  private readonly translate = inject(TranslateService);
  private readonly dataLoader?: DataLoader;
  private readonly searches = new LatestTask();
  /** A press on the field asks for its list, and the code is still looked up. */
  private readonly scans = new LatestTask();
  private readonly optionLoads = new LatestTask();
  private readonly lookups = new LatestTask();

  /** Needs an injection context, whose end cancels what is still running. */
  constructor(
    private readonly node: FieldNode,
    private readonly warning: FieldWarning,
  ) {
    const { identifier = '', sourceConfig } = node.original;
    const { definitionIdentifier } = inject(FormService);
    const { dataLoaderFactory } = inject(FormSettings);
    this.requestAnalytics = {
      origin: RequestAnalyticsOrigin.Form,
      id: `${definitionIdentifier}.${identifier}`,
    };
    if (!dataLoaderFactory) console.error(`No DataSourceLoader found for ${identifier}`);
    this.dataLoader = dataLoaderFactory?.create(sourceConfig, { requestAnalytics: this.requestAnalytics });
  }

  get sourceConfig(): SourceConfig | undefined {
    return this.dataLoader?.sourceConfig;
  }

  /** Fails when a later call has taken the place of this one. */
  async getOptions(): Promise<DataSeed[] | undefined> {
    const { dataLoader, node } = this;
    if (!dataLoader) {
      console.warn(`Dataloader not created ${node.original.label}, field:`, node.original);
      return [];
    }
    try {
      const options = await this.optionLoads.run(() => dataLoader.getOptions(this.context(), this.scope()));
      this.warning.destroy();
      return options.slice(0, DataSourceQueryBuilder.queryLimit);
    } catch (error) {
      if (isAbortError(error)) throw error;
      if (!node.control?.disabled) this.warning.create(error);
      console.error('FieldDataSourceManager: the options did not load', error);
      return undefined;
    }
  }

  /** Nothing when it fails, or when a later search has taken the place of this one. */
  search(
    query: string,
    context?: object,
    scope?: Scope,
    extraFilter?: AstNode,
  ): Promise<DataSeed[] | undefined> {
    return this.find(this.searches, (dataLoader, signal) =>
      dataLoader.search(query, this.context(context), this.scope(scope), signal, extraFilter),
    );
  }

  /** Nothing when it fails, as a search. */
  findAllBy(query: string, context?: object, scope?: Scope): Promise<DataSeed[] | undefined> {
    return this.find(this.scans, (dataLoader, signal) =>
      dataLoader.findAllBy(query, this.context(context), this.scope(scope), signal),
    );
  }

  /** Fails when a later call has taken the place of this one. */
  async getValue(identifier: string): Promise<DataSeed | null | undefined> {
    const { dataLoader } = this;
    if (!dataLoader) return null;
    const message = this.translate.instant(CommonTK.TableFeedbackDataErrorDescription);
    try {
      const seed = await this.lookups.run(() => whileActionsWait(dataLoader.get(identifier), message));
      this.warning.destroy('rule');
      return seed ?? null;
    } catch (error) {
      if (isAbortError(error)) throw error;
      // Who has answered himself meanwhile misses nothing.
      if (this.node.answer.origin?.giver !== 'user') this.warning.create(error, 'rule');
      return undefined;
    }
  }

  /** Once there is nothing left to look up. */
  endLookup(): void {
    this.lookups.cancel();
    this.warning.destroy('rule');
  }

  private async find(
    tasks: LatestTask,
    run: (dataLoader: DataLoader, signal: AbortSignal) => Promise<DataSeed[]>,
  ): Promise<DataSeed[] | undefined> {
    const { dataLoader } = this;
    if (!dataLoader) return [];
    try {
      const results = await tasks.run((signal) => run(dataLoader, signal));
      this.warning.destroy();
      return results;
    } catch (error) {
      if (!isAbortError(error)) this.warning.create(error);
      return undefined;
    }
  }

  private context(additions?: object): ExpressionContext {
    return { ...this.scopeManager.createContext(this.node.answer.content), ...additions };
  }

  private scope(additions?: Scope): Scope {
    return { ...this.scopeManager.createScope(), ...additions };
  }
}
