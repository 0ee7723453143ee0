/*
 * An ESLint rule that lets imports inside src/ run in one direction only, given by the order of
 * the `folders` list. For each import or re-export it finds the folder of the importing file and
 * that of the target, and reports a target that stands later in the list. Files outside the listed
 * folders are not checked.
 */
import { dirname, relative, resolve } from 'node:path';

/** Each folder may import only from folders above it. */
export const folders = [
  'src/sdk',
  'src/library/foundation',
  'src/library/kit',
  'src/library/expressions',
  'src/library/controls',
  'src/library/data',
  'src/library/display',
  'src/library/inputs',
  'src/library/form-engine',
  'src/library/filters-tables',
  'src/library/form-renderer',
  'src/library/content-display',
  'src/library/user-provisioning',
  'src/library',
  'src/app/core',
  'src/app/auth',
  'src/app/content',
  'src/app/dashboards',
  'src/app/users',
  'src/app/shell',
  'src/app',
  'src',
];

const aliases = { '@library/': 'src/library/', '@app/': 'src/app/' };

/**
 * The first match wins, so a nested folder must be listed before its parent:
 * `src/library/kit/icon` has to meet `src/library/kit` before `src/library`. The added slash keeps
 * `src/app/users-old` from counting as `src/app/users`.
 */
const folderOf = (path) => folders.find((folder) => path === folder || path.startsWith(`${folder}/`));

/**
 * Gives the target as a path from the root of the project, or undefined for a package. From
 * `src/library/inputs/text/text.js`, "../date/date" becomes `src/library/inputs/date/date`.
 */
function targetOf(request, file) {
  if (request === '@sdk') return 'src/sdk/index';
  const alias = Object.keys(aliases).find((prefix) => request.startsWith(prefix));
  if (alias) return aliases[alias] + request.slice(alias.length);
  return request.startsWith('.') ? resolve('/', dirname(file), request).slice(1) : undefined;
}

/** @type {import('eslint').Rule.RuleModule} */
export const folderOrder = {
  meta: {
    type: 'problem',
    schema: [],
    messages: {
      order: '{{from}} stands above {{to}} and may not import from it.',
      alias: 'Import from another folder by its alias: @sdk, @library/… or @app/….',
      outside: '{{from}} may not import from {{to}}: only src/ belongs to the application.',
    },
  },
  create(context) {
    const file = relative(context.cwd, context.filename).replaceAll('\\', '/');
    const from = folderOf(file);
    if (!from) return {};

    function check(node) {
      const source = node.source;
      // An export without `from` has no source, and a dynamic import may compute its address;
      // neither can be judged.
      if (typeof source?.value !== 'string') return;
      const target = targetOf(source.value, file);
      if (target === undefined) return;
      const to = folderOf(target);
      if (!to) {
        context.report({ node: source, messageId: 'outside', data: { from, to: target } });
      } else if (folders.indexOf(to) > folders.indexOf(from)) {
        context.report({ node: source, messageId: 'order', data: { from, to } });
      } else if (to !== from && source.value.startsWith('.') && from !== 'src' && from !== 'src/app') {
        // Relative paths are for neighbours in the same folder. Files that fall to `src` or
        // `src/app` themselves, such as the routes, may also reach into their subfolders that way.
        context.report({ node: source, messageId: 'alias' });
      }
    }

    return {
      ImportDeclaration: check,
      ImportExpression: check,
      ExportNamedDeclaration: check,
      ExportAllDeclaration: check,
    };
  },
};
