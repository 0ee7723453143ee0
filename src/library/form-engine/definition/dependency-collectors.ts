import { DataSourceType, FieldValidator, ValidatorType } from '@sdk';
import { RuntimeField, RuntimeTransition } from '@library/data/runtime-definition';
import { ExpressionParser } from '@library/expressions/expression-parser';
import { identifierNames } from './identifier-names';

type Expressions = (string | undefined)[];

interface Reader {
  dependencies: RuntimeField[];
}

/** Finds out whose values an expression reads, once it has seen every field. One serves one definition. */
abstract class DependencyCollector<T extends Reader> {
  private readonly fields = new Map<string, RuntimeField[]>();
  private readonly namesRead = new Map<T, Set<string>>();

  constructor(private readonly expressionParser: ExpressionParser) {}

  /** Assigns the dependencies. Of fields that share an identifier, the last comes first. */
  done(): void {
    for (const [reader, names] of this.namesRead) {
      reader.dependencies = [...names].flatMap((name) => this.fields.get(name) ?? []);
    }
  }

  protected offer(field: RuntimeField): void {
    if (!field.identifier) return;
    this.fields.set(field.identifier, [field, ...(this.fields.get(field.identifier) ?? [])]);
  }

  protected collect(reader: T, expressions: Expressions, ownName?: string): void {
    const names = new Set(
      expressions.flatMap((text) => (text ? identifierNames(this.expressionParser.parse(text)) : [])),
    );
    if (ownName) names.delete(ownName);
    if (names.size) this.namesRead.set(reader, names);
  }
}

export class FieldDependenciesAdapter extends DependencyCollector<RuntimeField> {
  transform(field: RuntimeField): void {
    this.offer(field);
    this.collect(field, fieldExpressions(field), field.identifier);
  }
}

/** Automatic values are given once, and then only go with what they came from. */
export class AutofillSourcesAdapter extends DependencyCollector<Reader> {
  private readonly readers = new Map<RuntimeField, Reader>();

  transform(field: RuntimeField): void {
    this.offer(field);
    if (!field.autofill) return;
    const reader = { dependencies: [] };
    this.readers.set(field, reader);
    this.collect(reader, [field.autofill], field.identifier);
  }

  override done(): void {
    super.done();
    for (const [field, { dependencies }] of this.readers) field.autofillSources = dependencies;
  }
}

export class TransitionDependenciesAdapter extends DependencyCollector<RuntimeTransition> {
  transform(field: RuntimeField): void {
    this.offer(field);
    for (const transition of field.transitions) this.collect(transition, [transition.showIf]);
  }
}

function fieldExpressions({
  validators,
  showIf,
  variations,
  sourceConfig,
  bindTo,
}: RuntimeField): Expressions {
  return [
    ...ruleExpressions(validators),
    showIf,
    ...variations.flatMap(({ condition, validators }) => [condition, ...ruleExpressions(validators)]),
    ...(sourceConfig?.type === DataSourceType.External ? sourceConfig.inputs.map(({ value }) => value) : []),
    bindTo,
  ];
}

function ruleExpressions(validators: FieldValidator[]): Expressions {
  return validators
    .filter(({ type }) => type === ValidatorType.Expression || type === ValidatorType.ItemExpression)
    .map(({ value }) => value?.toString());
}
