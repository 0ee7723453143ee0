import 'vitest';

declare module 'vitest' {
  interface ProvidedContext {
    /** A local platform of this test run. */
    platformUrl: string;
  }
}
