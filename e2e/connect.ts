/*
 * Makes a function that changes an environment in place: a fixed tenant and four addresses at one
 * platform, with all other settings left alone.
 */
import type { Environment } from './app-server.ts';

/** Points a build at a running platform. */
export function connectTo(platformUrl: string): (environment: Environment) => void {
  return ({ korvane }) => {
    korvane['tenant'] = 'default';
    korvane['baseUrl'] = platformUrl;
    korvane['directoryUrl'] = `${platformUrl}/directory`;
    korvane['translationsUrl'] = `${platformUrl}/translations`;
    korvane['reportingApiUrl'] = `${platformUrl}/reporting`;
  };
}
