/** Stands for any one identifier. */
const any = '?';

/**
 * Callers may pass on an identifier that is still missing; only the paths of users and companies
 * accept this type.
 */
type Id = string | number | null | undefined;

/** Segments of the platform's resources, as permissions name them. */
const project = (projectId: string | number, ...rest: (string | number)[]) => [
  'projects',
  String(projectId),
  ...rest.map(String),
];

export const getRolesPath = () => ['roles'];
export const getDefaultClaimsPath = () => ['default-claims'];
export const getUsersPath = () => ['users'];
/**
 * Every falsy identifier gives the question mark, the number 0 and the empty string included. The
 * pattern made of users/? matches users/?, but that of users/42 does not.
 */
export const getUserPath = (id?: Id) => ['users', String(id || any)];
export const getMePath = () => ['me'];
export const getCompaniesPath = () => ['companies'];
export const getCompanyPath = (id?: Id) => ['companies', String(id || any)];
export const getHierarchyUnitsPath = () => ['units'];
/**
 * Takes no identifier, so a question about a unit is about units in general.
 */
export const getHierarchyUnitPath = () => ['units', any];
export const getProjectsPath = () => ['projects'];

/**
 * There is no fallback here: an empty identifier stays an empty segment.
 */
export const getProjectPath = (projectId: string | number) => project(projectId);
export const getCollectionPath = (projectId: string, collection: string) =>
  project(projectId, 'collections', collection);
/**
 * The closing segment matters: a pattern for the collection alone ends before it and does not
 * match its items.
 */
export const getCollectionItemsPath = (projectId: string, collection: string) =>
  project(projectId, 'collections', collection, 'items');
export const getCollectionItemPath = (projectId: string, collection: string, id: string | number) =>
  project(projectId, 'collections', collection, 'items', id);
export const getBucketPath = (projectId: string, bucket: string) => project(projectId, 'buckets', bucket);
export const getBucketDocumentsPath = (projectId: string, bucket: string) =>
  project(projectId, 'buckets', bucket, 'docs');
export const getBucketDocumentPath = (projectId: string, bucket: string, id: string | number) =>
  project(projectId, 'buckets', bucket, 'docs', id);
export const getViewPath = (projectId: string, view: string) => project(projectId, 'views', view);
export const getPagePath = (projectId: string, page: string | number) => project(projectId, 'pages', page);
export const getFormsPath = (projectId: string) => project(projectId, 'forms');
export const getFormPath = (projectId: string, form: string) => project(projectId, 'forms', form);
export const getTablePath = (projectId: string, table: string) => project(projectId, 'tables', table);
