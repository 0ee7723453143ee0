import type { Call, Routes } from '../call.ts';
import { refuse } from '../http.ts';
import { harbourReports } from '../reporting/harbour-reports.ts';
import type { Report } from '../reporting/report.ts';

const reports: Record<string, Record<string, Report>> = { harbour: harbourReports };

function find({ params: { tenant, project, report } }: Call): Report {
  if (tenant !== 'default') refuse(404, `There is no tenant ${tenant}`);
  return reports[project]?.[report] ?? refuse(404, `There is no report ${report}`);
}

const isDate = (text: string | null) => text === null || /^\d{4}-\d\d-\d\d$/.test(text);

/** A service of its own, which reads the submissions and answers to the same tokens. */
export const reportRoutes: Routes = {
  'GET /reporting/:tenant/:project/charts/:report/config': (call) => ({
    identifier: call.params['report'],
    ...find(call).config,
  }),

  'GET /reporting/:tenant/:project/charts/:report/data': (call) => {
    const { bucket, compute } = find(call);
    const { search, params, state } = call;
    if (!search.get('today')) refuse(400, 'The day of the device is missing');
    for (const name of ['start', 'end', 'today'])
      if (!isDate(search.get(name))) refuse(400, `${name} is no date`);
    const { project, preview } = params;
    const path = ['projects', project, 'buckets', bucket, 'docs'];
    call.demand('List', path);
    const place = [project, ...(preview ? [preview] : []), bucket].join('/');
    const documents = state.documents.list(place).filter((document) => call.may('List', path, document));
    return compute(documents, search);
  },
};
