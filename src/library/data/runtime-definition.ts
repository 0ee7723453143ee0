import { Definition, Field, FieldTransition, FieldVariation } from '@sdk';
import { SourceConfig } from './sources/source-config';

/** A definition made ready for use: its fields are linked, and their lists are never missing. */
export interface RuntimeDefinition extends Omit<Definition, 'fields'> {
  fields: RuntimeField[];
  /** Of fields that share an identifier, the last. */
  identifierFieldMap: Map<string, RuntimeField>;
  /** Every role that the definition names, once. */
  roles: string[];
  /** As it was received. */
  _original: Definition;
}

type AlwaysThere =
  | 'tags'
  | 'visibleFields'
  | 'requiredFields'
  | 'readOnlyFields'
  | 'options'
  | 'validators'
  | 'isReadOnly'
  | 'isRequired';

type Replaced =
  'fields' | 'visibleTo' | 'role' | 'transitions' | 'variations' | 'dataSourceConfig' | 'dataSource';

/** Forms know a field by its identity: look nothing up by a copy. */
export interface RuntimeField
  extends Omit<Field, AlwaysThere | Replaced>, Required<Pick<Field, AlwaysThere>> {
  fields: RuntimeField[];
  transitions: RuntimeTransition[];
  variations: RuntimeVariation[];
  /** Role names. */
  visibleTo: string[];
  roles: string[];
  /** The fields whose values this one's expressions read. */
  dependencies: RuntimeField[];
  /** Those that its automatic value is made of. */
  autofillSources?: RuntimeField[];
  /** Those that its data source is asked with. */
  optionSources?: RuntimeField[];
  /** Those that decide what it holds, and whether it shows. */
  sources?: RuntimeField[];
  /** The rules of a form act in this order, each after all that it reads. */
  turn?: number;
  /** The enclosing field. */
  parent?: RuntimeField;
  sourceConfig?: SourceConfig;
  /** On addresses: offers to search for one. */
  autocomplete?: boolean;
  /** Shows a mapped value of a data source inside a repeat. */
  isDataSourceMappingField?: boolean;
}

export interface RuntimeTransition extends Omit<FieldTransition, 'role' | 'tags'> {
  tags: string[];
  /** Role names. */
  roles: string[];
  /** The section that holds it. */
  parent: RuntimeField;
  /** The fields whose values its condition reads. */
  dependencies: RuntimeField[];
}

export type RuntimeVariation = FieldVariation & Required<Pick<FieldVariation, 'options' | 'validators'>>;
