import type { TestProject } from 'vitest/node';
import { startPlatform } from '../platform.ts';

declare module 'vitest' {
  interface ProvidedContext {
    platformUrl: string;
  }
}

/** Starts a platform for the run; specs read its address with `inject('platformUrl')`. */
export default async function setup(project: TestProject): Promise<() => Promise<void>> {
  const platform = await startPlatform();
  project.provide('platformUrl', platform.url);
  return () => platform.close();
}
