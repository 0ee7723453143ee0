import { beforeAll } from 'vitest';
import { resetPlatform } from './local-platform';

// Spec files that share a page share its platform, too.
beforeAll(resetPlatform);
