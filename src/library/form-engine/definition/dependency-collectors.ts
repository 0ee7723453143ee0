import { DataSourceType, FieldType, FieldValidator, NodeType, ValidatorType, astNodeIterator } from '@sdk';
import { RuntimeField, RuntimeTransition } from '@library/data/runtime-definition';
import { SourceConfig } from '@library/data/sources/source-config';
import { ExpressionParser } from '@library/expressions/expression-parser';
import { identifierNames } from './identifier-names';

type Expressions = (string | undefined)[];

interface Reader {
  dependencies: RuntimeField[];
}

interface Reading {
  names: Set<string>;
  /** What the expressions belong to, where that is a field. */
  own?: RuntimeField;
}

/** Finds out whose values an expression reads, once it has seen every field. One serves one definition. */
abstract class DependencyCollector<T extends Reader> {
  private readonly fields = new Map<string, RuntimeField[]>();
  private readonly readings = new Map<T, Reading>();

  constructor(private readonly expressionParser: ExpressionParser) {}

  /**
   * Assigns the dependencies. Of fields that share an identifier, the last comes first. None depends on its own answer;
   * but an item may hold one of the same name as the form around it, and follow that.
   */
  done(): void {
    for (const [reader, { names, own }] of this.readings) {
      const isOwn = (field: RuntimeField) =>
        field.identifier === own?.identifier && listAround(field) === listAround(own!);
      const fields = [...names].flatMap((name) => this.fields.get(name) ?? []);
      reader.dependencies = own ? fields.filter((field) => !isOwn(field)) : fields;
    }
  }

  protected offer(field: RuntimeField): void {
    if (!field.identifier) return;
    this.fields.set(field.identifier, [field, ...(this.fields.get(field.identifier) ?? [])]);
  }

  protected collect(reader: T, expressions: Expressions, own?: RuntimeField): void {
    const names = new Set(
      expressions.flatMap((text) => (text ? identifierNames(this.expressionParser.parse(text)) : [])),
    );
    if (names.size) this.readings.set(reader, { names, own });
  }
}

export class FieldDependenciesAdapter extends DependencyCollector<RuntimeField> {
  transform(field: RuntimeField): void {
    this.offer(field);
    this.collect(field, fieldExpressions(field), field);
  }
}

const ruleSources = {
  autofillSources: ({ autofill }) => [autofill],
  optionSources: ({ sourceConfig }) => sourceExpressions(sourceConfig),
  /** Those that only check an answer change nothing. */
  sources: ({ showIf, variations, autofill, bindTo, sourceConfig }) => [
    ...[showIf, autofill, bindTo, ...variations.map(({ condition }) => condition)],
    ...sourceExpressions(sourceConfig),
  ],
} satisfies Partial<Record<keyof RuntimeField, (field: RuntimeField) => Expressions>>;

/** Finds what some rules of each field are made of, apart from the others. */
export class RuleSourcesAdapter extends DependencyCollector<Reader> {
  private readonly readers = new Map<RuntimeField, Reader>();

  constructor(
    expressionParser: ExpressionParser,
    private readonly member: keyof typeof ruleSources,
  ) {
    super(expressionParser);
  }

  transform(field: RuntimeField): void {
    this.offer(field);
    const expressions = ruleSources[this.member](field);
    if (!expressions.some(Boolean)) return;
    const reader = { dependencies: [] };
    this.readers.set(field, reader);
    this.collect(reader, expressions, field);
  }

  override done(): void {
    super.done();
    for (const [field, { dependencies }] of this.readers) field[this.member] = dependencies;
  }
}

export class TransitionDependenciesAdapter extends DependencyCollector<RuntimeTransition> {
  transform(field: RuntimeField): void {
    this.offer(field);
    for (const transition of field.transitions) this.collect(transition, [transition.showIf]);
  }
}

/** Whose items hold the answer. */
export function listAround({ parent }: RuntimeField): RuntimeField | undefined {
  return !parent || parent.type === FieldType.Repeat ? parent : listAround(parent);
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
    ...sourceExpressions(sourceConfig),
    bindTo,
  ];
}

/** What a data source is asked with. */
function sourceExpressions(source: SourceConfig | undefined): Expressions {
  if (source?.type === DataSourceType.External) return source.inputs.map(({ value }) => value);
  if (!source || !('filter' in source) || !source.filter) return [];
  const nodes = [...astNodeIterator(source.filter)].map(({ node }) => node);
  return nodes.filter(({ type }) => type === NodeType.Expression).map(({ value }) => `${value}`);
}

function ruleExpressions(validators: FieldValidator[]): Expressions {
  return validators
    .filter(({ type }) => type === ValidatorType.Expression || type === ValidatorType.ItemExpression)
    .map(({ value }) => value?.toString());
}
