/*
 * Describes which actions make sense on which resource, as a tree that follows the segments of a
 * path. Two builders make the nodes, and the larger branches are constants that must stand before
 * the tree that takes them in. The lookup walks down one segment at a time, and the permission
 * checker compares the actions of the node it finds with the one asked for. Nothing is granted
 * here: a missing node or action leads to a warning for developers.
 */
import { PermissionAction } from '@sdk';

/** A resource of the platform for which permissions can be given. */
export interface PermissionResource {
  /**
   * For people to read; paths are matched by the segment.
   */
  name: string;
  /** "?" stands for any one identifier. */
  segment: string;
  /** A permission can be bound to a condition on the record. */
  allowsCondition: boolean;
  actions: { name: PermissionAction; description: string }[];
  /**
   * The first match wins, so a fixed segment has to stand before a "?" beside it, or it would not
   * be found.
   */
  children: PermissionResource[];
}

/**
 * Partial, because a resource names just the actions that it knows.
 */
type Descriptions = Partial<Record<PermissionAction, string>>;

/**
 * Children follow the descriptions, so a node that has children but no actions of its own must
 * pass an empty object, as the external data sources do.
 */
function resource(
  segment: string,
  name: string,
  descriptions: Descriptions = {},
  ...children: PermissionResource[]
): PermissionResource {
  // Object.entries types its keys as plain strings; the cast gives back what Descriptions demands
  // of them.
  const actions = Object.entries(descriptions) as [PermissionAction, string][];
  return {
    name,
    segment,
    allowsCondition: false,
    actions: actions.map(([action, description]) => ({ name: action, description })),
    children,
  };
}

/**
 * The flag has to follow the spread, which brings its own false. It holds for this node alone:
 * children keep what they were built with, as the permissions beneath a user show.
 */
function conditional(...args: Parameters<typeof resource>): PermissionResource {
  return { ...resource(...args), allowsCondition: true };
}

/**
 * Adding belongs to the collection, as a new document has no identifier yet; reading and updating
 * belong to the single one.
 */
const bucketDocuments = conditional(
  'docs',
  'Form Data Repository Documents',
  { List: 'List Form Data Repository Documents', Add: 'Add Form Data Repository Document' },
  conditional('?', 'Form Data Repository Document', {
    Read: 'Read Form Data Repository Document',
    Update: 'Update Form Data Repository Document',
  }),
);

/**
 * Read and Retrieve stand on the single project, where normalizePermissions moves them from the
 * collection. The buckets take no condition, but the documents in them do.
 */
const project = resource(
  '?',
  'Project',
  { Read: 'Read Project', Retrieve: 'Retrieve Offline Content' },
  resource('structure', 'Structure', { Read: 'Read Structure' }),
  resource(
    'collections',
    'Collections',
    { List: 'List Collections' },
    resource(
      '?',
      'Collection',
      { Read: 'Read Collection Definition' },
      conditional(
        'items',
        'CollectionItems',
        { List: 'List Collection Items' },
        conditional('?', 'CollectionItem', { Read: 'Read Collection Item' }),
      ),
    ),
  ),
  conditional('views', 'Views', { List: 'List Views' }, conditional('?', 'View', { Read: 'Read View' })),
  conditional('pages', 'Pages', { List: 'List Pages' }, conditional('?', 'Page', { Read: 'Read Page' })),
  conditional('forms', 'Forms', { List: 'List Forms' }, conditional('?', 'Form', { Read: 'Read Form' })),
  resource(
    'buckets',
    'Form Data Repositories',
    { List: 'List Form Data Repositories' },
    resource('?', 'Form Data Repository', { Read: 'Read Form Data Repository Schema' }, bucketDocuments),
  ),
  resource(
    'bucketlog',
    'Form Data Transaction Log',
    { List: 'Query Form Data Transaction Log' },
    resource('?', 'Form Data Transaction Log Document', {
      Read: 'Read Document Revision from Form Data Transaction Log',
    }),
  ),
  resource(
    'external-data-sources',
    'External Data Sources',
    {},
    resource('?', 'External Data Source', { Read: 'Execute Data Source' }),
  ),
  resource('tables', 'Tables', { List: 'List Tables' }, resource('?', 'Table', { Read: 'Read Table' })),
  resource(
    'external-data-transactions',
    'External Data Transactions',
    {},
    resource('?', 'External Data Transaction', { Read: 'Execute Data Transaction' }),
  ),
);

/**
 * What is done with one user stands here; List, Add and Invite stay on the collection above. This
 * is the same split that normalizePermissions makes.
 */
const user = conditional(
  '?',
  'User',
  { Read: 'Read User', Update: 'Update User', Delete: 'Delete User' },
  resource('permissions', 'Permissions', { Read: 'Read User Permissions' }),
);

/** Every resource that the application may ask about; a question for another one is a mistake in the code. */
export const PermissionResourceTree = resource(
  '',
  'Resources',
  {},
  resource('roles', 'Roles', { List: 'List Roles' }),
  resource(
    'default-claims',
    'User Claims',
    { List: 'List User Claims' },
    resource('?', 'User Claim', { Read: 'Read User Claim' }),
  ),
  conditional('users', 'Users', { List: 'List Users', Add: 'Add User', Invite: 'Invite Users' }, user),
  conditional(
    'companies',
    'Companies',
    { List: 'List Companies', Add: 'Add Company' },
    conditional('?', 'Company', {
      Read: 'Read Company',
      Update: 'Update Company',
      Delete: 'Delete Company',
    }),
  ),
  resource('projects', 'Projects', { List: 'List Projects' }, project),
  resource(
    'ticket-providers',
    'Ticket Providers',
    {},
    resource(
      '?',
      'Ticket Provider Integration',
      {},
      resource('?', 'Ticket Provider', { Read: 'Get a ticket' }),
    ),
  ),
  resource('me', 'Me', { Read: 'Read me', Update: 'Update me' }),
  resource('units', 'Units', { List: 'List Units' }, resource('?', 'Unit', { Read: 'Read Unit' })),
);

/**
 * Finds the node for a path, or undefined as soon as a segment has no child. For
 * projects/7/buckets/incidents/docs/1 it takes projects, "?" for the 7, buckets, "?" for
 * incidents, docs and "?" for the 1. The segment of the starting node is not compared, so a path
 * begins with the first level below it.
 */
export function lookupResource(
  node: PermissionResource,
  path: readonly string[],
): PermissionResource | undefined {
  const [segment, ...rest] = path;
  // The path is used up: an empty one gives the starting node itself.
  if (segment === undefined) return node;
  // Only this one child is followed. If the rest of the path fails beneath it, no sibling is
  // tried.
  const child = node.children.find((child) => child.segment === segment || child.segment === '?');
  return child && lookupResource(child, rest);
}
