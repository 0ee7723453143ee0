import { Environment } from '../core/environment';

/** In development the application talks to the local platform. */
export function withDevelopmentOverride(environment: Environment, port: string): Environment {
  if (environment.env !== 'localhost' || port !== '8031') return environment;
  const korvane = { ...environment.korvane, tenant: 'default', baseUrl: 'http://localhost:5171' };
  return { ...environment, korvane };
}
