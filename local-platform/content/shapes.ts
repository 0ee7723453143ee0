/** The records that the platform keeps and sends, as far as its content writes them. */

export interface PlatformContent {
  tenant: string;
  /** Secrets by application identifier. */
  applications: Record<string, string>;
  /** Where the links in e-mails lead. */
  applicationUrl: string;
  settings: Record<string, unknown>;
  allowedFileTypes: { extensions: string[]; mimeTypes: string[] }[];
  users: User[];
  roles: Role[];
  claims: ClaimConfig[];
  companies: Company[];
  /** The root of the hierarchy. */
  units: Unit;
  assets: Asset[];
  projects: Project[];
}

export interface User {
  id: string;
  username: string;
  firstName?: string;
  lastName?: string;
  email?: string;
  phone?: string;
  roles: string[];
  claims: { type: string; value: string }[];
  units?: string[];
  company?: { id: string; name: string };
  manager?: { id: string };
  isActive: boolean;
  /** Managed by identity providers outside, which then say what nobody may change here. */
  isExternal?: boolean;
  isMfaOptional?: boolean;
  changePasswordOnNextLogin?: boolean;
  canChangeUsername?: boolean;
  lastActivationReason?: string;
  lastActivationChangedAt?: string;
  lastActivationChangedBy?: string;
  /** Never sent: */
  password?: string;
  authProviders?: UserAuthProvider[];
  /** Sent as `virtualMfaCode`. */
  mfaSecret?: string;
}

export interface UserAuthProvider {
  type: string;
  tenant: string;
  lockedFields?: string[];
  lockedRoles?: string[];
  /** Their types. */
  lockedClaims?: string[];
  lockedUnits?: string[];
  lockedStatus?: boolean;
}

/** Users may do what their roles may. */
export interface Role {
  name: string;
  label?: string;
  /** Never sent with the role. */
  permissions: Permission[];
}

export interface Permission {
  path: string[];
  actions: { name: string; condition?: QueryNode }[];
  fields?: string[];
  readFields?: string[];
}

export interface QueryNode {
  /** 0 combinator, 1 operator, 2 value, 3 identifier, 4 expression. */
  type: 0 | 1 | 2 | 3 | 4;
  op?: string;
  args?: QueryNode[];
  value?: unknown;
}

export interface ClaimConfig {
  id: string;
  type: string;
  label: string;
  valueType: FieldType;
  isRequired?: boolean;
  options?: { id: string; display: string }[];
}

export interface Company {
  id: string;
  name: string;
  status: 'Pending' | 'Active' | 'Inactive';
  claims?: { type: string; value: string }[];
}

export interface Unit {
  id: string;
  label: string;
  /** Names the level below. */
  childrenLabel?: string;
  children?: Unit[];
}

/** A file of the tenant that anybody may read. */
export interface Asset {
  id: string;
  title: string;
  type: string;
  /** Pictures have a size. */
  width?: number;
  height?: number;
  body: string;
}

export interface Project {
  id: string;
  /** The rest of the record that the platform sends about the project. */
  info: {
    name: string;
    primaryLanguage: { code: string };
    languages: { code: string }[];
    [key: string]: unknown;
  };
  /** Goes up with each release of the content. */
  version: number;
  /** What previewers see in place of the same members. */
  preview?: Partial<Project>;
  structure?: StructureNode;
  /** Versions of one form stand in their order. */
  forms: Definition[];
  buckets: Bucket[];
  collections: Collection[];
  pages: Page[];
  views: View[];
  tables: Table[];
  externalDataSources: ExternalDataSource[];
  /** Submissions that are there from the start, and files that they name. */
  documents: StoredDocument[];
  files?: ProjectFile[];
}

export interface ProjectFile {
  id: string;
  name: string;
  type: string;
  body: string;
}

export interface StoredDocument {
  bucket: string;
  /** The user who sent it. */
  by: string;
  /** When; just now when absent. */
  at?: Date;
  id: string;
  [answer: string]: unknown;
}

export interface StructureNode {
  nodeId: string;
  type: string;
  name: string;
  definitionIdentifier?: string;
  definitionLabel?: string;
  id?: string | number;
  icon?: string;
  url?: string;
  args?: { key: string; value: unknown; isExpression?: boolean }[];
  bucketOptions?: { identifier: string; pageSize?: number; roles?: string }[];
  emptyMessage?: string;
  roles?: string[] | string;
  tags?: string[];
  children?: StructureNode[];
}

export interface Bucket {
  identifier: string;
  label: string;
  /** Begins the numbers of its submissions. */
  numberPrefix?: string;
  hasRollingVersion?: boolean;
}

export interface Collection {
  definition: Definition;
  items: { id: number; _title: string; [field: string]: unknown }[];
}

export interface Page {
  id: number;
  identifier: string;
  title: string;
  _title: string;
  fields: (Field & { value: unknown })[];
}

export interface View {
  definition: Definition;
  compound: { id: string; _title: string; [field: string]: unknown };
}

export interface Table {
  identifier: string;
  title: string;
  sourceType: 'Bucket' | 'Users' | 'Company';
  /** The bucket. */
  source?: string;
  columns: { identifier: string; heading?: string; [option: string]: unknown }[];
  visibleFilters?: { identifier: string }[];
  filter?: QueryNode;
  defaultSort?: string;
  showCount?: boolean;
  [option: string]: unknown;
}

export interface ExternalDataSource {
  identifier: string;
  requiredParameters: string[];
  records: { id: string; [key: string]: unknown }[];
}

export interface Definition {
  identifier: string;
  label: string;
  version: number;
  bucket?: string;
  type?: 'Collection' | 'View' | 'Page';
  settings?: {
    requiredSuffix?: string;
    optionalSuffix?: string;
    isNavigationEnabled?: boolean;
    scrollToActiveSection?: boolean;
  };
  fields: Field[];
}

export type FieldType =
  | 'Text'
  | 'MultiText'
  | 'Cost'
  | 'Date'
  | 'Time'
  | 'DateTime'
  | 'ZonedDateTime'
  | 'Number'
  | 'Phone'
  | 'Email'
  | 'Website'
  | 'Bool'
  | 'Choice'
  | 'MultiChoice'
  | 'ImageList'
  | 'SoundList'
  | 'VideoList'
  | 'FileList'
  | 'GeoLocation'
  | 'Content'
  | 'Address'
  | 'Signature'
  | 'Separator'
  | 'Stepper'
  | 'Step'
  | 'Survey'
  | 'Group'
  | 'Repeat'
  | 'Section'
  | 'Carousel'
  | 'ActionGroup'
  | 'Lookup'
  | 'Link'
  | 'LinkList'
  | 'DefinitionLink'
  | 'TextArray'
  | 'Hierarchy';

export interface Field {
  type: FieldType;
  identifier?: string;
  label?: string;
  shortLabel?: string;
  help?: string;
  placeholder?: string;
  icon?: string;
  template?: string;
  templateConfig?: Record<string, unknown>;
  width?: '' | 'Quarter' | 'Third' | 'Half' | 'TwoThirds' | 'Stretch';
  breakAfter?: boolean;
  tags?: string[];
  fields?: Field[];

  isRequired?: boolean;
  isReadOnly?: boolean;
  /** Role names, joined by commas without blanks. */
  visibleTo?: string;
  /** The same for a section. */
  role?: string;
  validators?: Validator[];
  showIf?: string;
  autofill?: string;
  bindTo?: string;
  variations?: Variation[];
  transitions?: Transition[];
  /** The action that an action group belongs to. */
  showOn?: string;

  options?: Option[];
  dataSourceConfig?: DataSource | string;
  isSearchable?: boolean;
  dataCapture?: { barcode: boolean };
  columnCount?: number;
  /** Of a picture: they give its proportions. */
  minWidth?: number;
  minHeight?: number;
  layoutDirection?: 'Row' | 'Column';
  maxLength?: number;
  precision?: number;
  step?: number;
  format?: string;
  currency?: string;
  sort?: string;
  addButtonLabel?: string;
  itemLabel?: string;
  avoidDuplicates?: boolean;
  autoDetect?: boolean;
  visibleFields?: string[];
  requiredFields?: string[];
  readOnlyFields?: string[];
  /** The collection that a link list leads to, and which of its fields a table shows. */
  definitionIdentifier?: string;
  columns?: { identifier: string }[];
  hierarchyConfig?: { ceiling?: string; selectionMode?: 'Any' | 'Leaf' };
}

export interface Option {
  identifier: string;
  name: string;
  content?: string;
}

export interface Validator {
  type: string;
  value?: string | number;
  message?: string;
}

export interface Variation {
  name: string;
  condition: string;
  label?: string;
  placeholder?: string;
  help?: string;
  options?: Option[];
  validators?: Validator[];
}

export interface Transition {
  source: string;
  target: string;
  action: string;
  actionLabel: string;
  result?: string;
  role?: string;
  showIf?: string;
  tags?: string[];
  /** False skips the required rules. */
  validate?: boolean;
  hasPersistentVisibility?: boolean;
  keepOpen?: boolean;
}

export interface DataSource {
  type: 'Collection' | 'Bucket' | 'Users' | 'UserClaims' | 'Company' | 'External' | 'Named';
  id?: string;
  outputs: Record<string, string>;
  outputFields?: Record<string, { type: FieldType; label: string; isReportable?: boolean }>;
  outputDescriptors?: { output: string; hideEmpty?: boolean }[];
  sort?: string;
  filter?: QueryNode;
  visibleFilters?: { identifier: string }[];
  findBy?: string;
  inputs?: Record<string, string>;
  inputArgs?: { identifier: string; type?: 'Text' | 'Number'; isRequired?: boolean }[];
}
