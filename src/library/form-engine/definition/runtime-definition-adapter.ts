/*
 * Turns a received definition into its runtime form: unusable members are dropped, gaps filled,
 * parents and data sources linked, dependencies and turns worked out. `transform` goes over the
 * fields once from parent to child, adapting each one, letting collectors note what its
 * expressions read and then running the registered adapters. Only after the last field do the
 * collectors assign the dependencies, from which the turns are ordered. The work happens in place
 * on a private copy, with new collectors for each run.
 */
import { Service, inject } from '@angular/core';
import { Definition, Field, FieldTransition, FieldType } from '@sdk';
import { fieldIterator } from '@library/foundation/forms/field-iterator';
import { ExpressionParser } from '@library/expressions/expression-parser';
import { RuntimeDefinition, RuntimeField } from '@library/data/runtime-definition';
import { parseDataSourceConfig } from '@library/data/sources/data-source-config';
import { toSourceConfig } from '@library/data/sources/to-source-config';
import {
  FieldDependenciesAdapter,
  RuleSourcesAdapter,
  TransitionDependenciesAdapter,
} from './dependency-collectors';
import { normalizeRuntimeField, splitRoles } from './normalize-runtime-field';
import { orderTurns } from './order-turns';
import { readDefinition } from './read-definition';

/** Amends every field of each definition that is adapted after its registration. */
export interface FieldAdapter {
  transform(field: RuntimeField): void | Promise<void>;
}

/** Makes published definitions ready for forms. */
@Service()
export class RuntimeDefinitionAdapter {
  private readonly expressionParser = inject(ExpressionParser);
  private readonly adapters: FieldAdapter[] = [];

  registerAdapters(...adapters: FieldAdapter[]): void {
    this.adapters.push(...adapters);
  }

  async transform(received: Definition | RuntimeDefinition): Promise<RuntimeDefinition> {
    if ('_original' in received) return received;
    const text = JSON.stringify(readDefinition(received));
    // The text is parsed twice to get two trees that share nothing: one is reworked below, the
    // other stays as `_original`.
    const definition: RuntimeDefinition = { ...JSON.parse(text), _original: JSON.parse(text) };
    definition.fields ??= [];
    const fieldDependencies = new FieldDependenciesAdapter(this.expressionParser);
    const transitionDependencies = new TransitionDependenciesAdapter(this.expressionParser);
    const sources = (['autofillSources', 'optionSources', 'sources'] as const).map(
      (member) => new RuleSourcesAdapter(this.expressionParser, member),
    );
    const identified: [string, RuntimeField][] = [];
    const roles: string[] = [];

    // A parent has to be ready before its children: a step takes over the condition that its
    // parent holds by then.
    for (const { field, parent } of fieldIterator(definition.fields, undefined, { order: 'preOrder' })) {
      adaptField(field as unknown as Field, parent);
      fieldDependencies.transform(field);
      transitionDependencies.transform(field);
      sources.forEach((each) => each.transform(field));
      if (field.identifier) identified.push([field.identifier, field]);
      roles.push(
        ...field.roles,
        ...field.visibleTo,
        ...field.transitions.flatMap((each) => each.roles ?? []),
      );
      // The adapters start on a field in the order of their registration, and those that answer
      // promises run side by side; the next field waits for them. The collectors have already read
      // the expressions, so a condition changed here no longer affects the dependencies.
      const pending = this.adapters.map((adapter) => adapter.transform(field)).filter(Boolean);
      if (pending.length) await Promise.all(pending);
    }
    // An expression may name a field further down, so names are resolved only now. `orderTurns`
    // reads the `sources` that the collectors assign and must come after them.
    fieldDependencies.done();
    transitionDependencies.done();
    sources.forEach((each) => each.done());
    orderTurns(definition.fields);
    return Object.assign(definition, { identifierFieldMap: new Map(identified), roles: [...new Set(roles)] });
  }
}

/** Turns the very record that the definition holds into a runtime field. */
function adaptField(source: Field, parent: RuntimeField | undefined): void {
  // Without a copy, `field` and `source` are one object under two types; what is set on one shows
  // on the other.
  const field = normalizeRuntimeField(source, false);
  field.parent = parent;
  if (!field.sourceConfig) linkDataSource(field, source);
  if (field.type === FieldType.Section) source.transitions?.forEach((each) => linkTransition(each, field));
  for (const variation of field.variations) {
    variation.options ??= [];
    variation.validators ??= [];
  }
  if (field.type === FieldType.Step && parent?.showIf) {
    // Brackets keep each condition whole: 'a || b' and 'c' give '(a || b) && (c)', where the bare
    // text would already hold with a alone.
    field.showIf = field.showIf ? `(${parent.showIf}) && (${field.showIf})` : parent.showIf;
  }
  if (field.type === FieldType.Repeat && !field.identifier) {
    console.warn(
      'RuntimeDefinitionAdapter: a list without an identifier takes no items, no record could hold them',
      field,
    );
    field.isReadOnly = true;
  }
  if (field.type === FieldType.Address) {
    field.autocomplete = field.visibleFields.includes('autocomplete');
    field.visibleFields = field.visibleFields.filter((part) => part !== 'autocomplete');
  }
  if (field.type === FieldType.GeoLocation) {
    const hasMap = field.visibleFields.includes('map');
    for (const parts of ['visibleFields', 'readOnlyFields', 'requiredFields'] as const)
      field[parts] = splitPosition(field[parts], hasMap);
  }
}

function linkDataSource(field: RuntimeField, source: Field): void {
  // Read first, as the deletes below hit the same object.
  const config = parseDataSourceConfig(source.dataSourceConfig ?? source.dataSource);
  delete source.dataSourceConfig;
  delete source.dataSource;
  delete field.sourceConfig;
  const sourceConfig = config && toSourceConfig(config);
  if (sourceConfig) field.sourceConfig = sourceConfig;
}

function linkTransition(transition: FieldTransition, parent: RuntimeField): void {
  const { role, tags, action, actionLabel } = transition;
  delete transition.role;
  Object.assign(transition, {
    ...{ tags: tags ?? [], roles: splitRoles(role), parent, dependencies: [] },
    // Nobody presses a button without a word on it.
    actionLabel: actionLabel?.trim() ? actionLabel : action,
  });
}

/** One coordinate is no place: where no map gives the other, both belong together. */
function splitPosition(parts: string[], hasMap: boolean): string[] {
  // With a map, 'lat' alone may stay and only 'latlng' is split; without one, ['zoom', 'lat']
  // becomes ['lat', 'lng', 'zoom']. Parts without a coordinate to split come back as they were.
  const coordinates = hasMap ? ['latlng'] : ['latlng', 'lat', 'lng'];
  const others = parts.filter((part) => !coordinates.includes(part));
  return others.length < parts.length ? [...new Set(['lat', 'lng', ...others])] : parts;
}
