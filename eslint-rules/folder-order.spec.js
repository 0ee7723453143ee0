/*
 * Runs the folder rule on one-line sources whose file names alone decide the outcome, since the
 * rule compares paths and reads no files. Valid cases must report nothing; invalid ones name the
 * messages they expect.
 */
import { RuleTester } from 'eslint';
import { folderOrder } from './folder-order.js';

/**
 * Without message ids the length is 0, and spreading 0 adds nothing, so a valid case has no
 * `errors` member.
 */
const at = (filename, code, ...messageIds) => ({
  filename,
  code,
  ...(messageIds.length && { errors: messageIds.map((messageId) => ({ messageId })) }),
});

// A relative import of a later folder expects "order" and not "alias", because the rule tests the
// order first and reports one message for each import.
new RuleTester().run('folder-order', folderOrder, {
  valid: [
    at('src/library/inputs/text/text.js', "import { Client } from '@sdk'"),
    at('src/library/inputs/text/text.js', "import { a } from '../date/date'"),
    at('src/library/inputs/text/text.js', "import { a } from '@library/controls/control'"),
    at('src/app/routes.js', "const a = import('./shell/main/main')"),
    at('src/sdk/client.js', "import { a } from 'some-package'"),
    at('local-platform/main.js', "import { a } from './server.js'"),
  ],
  invalid: [
    at('src/sdk/client.js', "import { a } from '@library/foundation/dates'", 'order'),
    at('src/library/foundation/dates.js', "import { a } from '@library/controls/control'", 'order'),
    at('src/library/foundation/dates.js', "import { a } from '../controls/control'", 'order'),
    at('src/library/foundation/dates.js', "import { a } from '@library/kit/icon'", 'order'),
    at('src/app/core/config.js', "const a = import('@app/shell/main')", 'order'),
    at('src/app/core/config.js', "export * from '@app/routes'", 'order'),
    at('src/library/controls/control.js', "import { a } from '../foundation/dates'", 'alias'),
    at('src/sdk/client.js', "import { a } from '../../local-platform/server'", 'outside'),
  ],
});
