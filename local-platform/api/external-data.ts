/*
 * Serves the records of a project's external data sources, as a filtered list or one by one. Both
 * routes go through sourceOf, which demands Read before it looks the source up.
 */
import type { Call, Routes } from '../call.ts';
import type { ExternalDataSource } from '../content/shapes.ts';
import { refuse } from '../http.ts';

/** Records that the platform fetches from elsewhere: a parameter "q" searches, every other must be equal. */
export const externalDataRoutes: Routes = {
  'GET /v0/projects/:project/external-data-sources/:source': (call) => {
    const { requiredParameters, records } = sourceOf(call);
    // Empty values count as not given: they neither filter nor satisfy a required parameter.
    const given = [...call.search].filter(([, value]) => value);
    const missing = requiredParameters.filter((name) => !given.some(([key]) => key === name));
    if (missing.length) refuse(400, `The source needs ${missing.join(', ')}`);
    // A record must pass all given parameters. "q" looks into the JSON text of the values, not the
    // member names, and ignores case; the others compare as text, so 5 equals "5".
    return records.filter((record) =>
      given.every(([name, value]) =>
        name === 'q'
          ? JSON.stringify(Object.values(record)).toLowerCase().includes(value.toLowerCase())
          : String(record[name]) === value,
      ),
    );
  },

  'GET /v0/projects/:project/external-data-sources/:source/:id': (call) => {
    const { source, id } = call.params;
    return sourceOf(call).records.find((record) => record.id === id) ?? refuse(404, `${source} has no ${id}`);
  },
};

function sourceOf(call: Call): ExternalDataSource {
  const { source } = call.params;
  call.demand('Read', ['projects', call.project.id, 'external-data-sources', source]);
  const found = call.project.externalDataSources.find(({ identifier }) => identifier === source);
  return found ?? refuse(404, `There is no external data source ${source}`);
}
