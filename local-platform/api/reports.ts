/*
 * Answers reporting calls for the charts and for the risk report. A chart request is resolved by
 * find to a Report, whose config is handed out or whose compute is given the documents. Chart data
 * and risk figures both take their documents from listFor, which applies the caller's List
 * permission before anything is counted.
 */
import type { Call, Routes } from '../call.ts';
import { refuse } from '../http.ts';
import { harbourReports } from '../reporting/harbour-reports.ts';
import type { Report } from '../reporting/report.ts';
import { countRisks, riskConfig, selectRisks, toEntry } from '../reporting/risk-report.ts';
import type { Document } from '../documents.ts';

const reports: Record<string, Record<string, Report>> = { harbour: harbourReports };

/**
 * An unknown project ends in the same 404 as an unknown report, since the optional chaining turns
 * it into undefined.
 */
function find({ params: { tenant, project, report } }: Call): Report {
  if (tenant !== 'default') refuse(404, `There is no tenant ${tenant}`);
  return reports[project]?.[report] ?? refuse(404, `There is no report ${report}`);
}

/** What the caller may list of a bucket. */
function listFor(call: Call, bucket: string): Document[] {
  const { project, preview } = call.params;
  const path = ['projects', project, 'buckets', bucket, 'docs'];
  call.demand('List', path);
  // For example harbour/risk-assessment, or with a preview segment that segment between the two.
  // The permission path above leaves the preview out.
  const place = [project, ...(preview ? [preview] : []), bucket].join('/');
  return call.state.documents.list(place).filter((document) => call.may('List', path, document));
}

const listRisks = (call: Call) => selectRisks(listFor(call, 'risk-assessment'), call.search);

/**
 * Looks at the form only, so 2024-13-45 passes. Null passes too: start and end may be left out,
 * and today needs its own test in the data route.
 */
const isDate = (text: string | null) => text === null || /^\d{4}-\d\d-\d\d$/.test(text);

/** A service of its own, which reads the submissions and answers to the same tokens. */
export const reportRoutes: Routes = {
  'GET /reporting/:tenant/:project/charts/:report/config': (call) => ({
    identifier: call.params['report'],
    ...find(call).config,
  }),

  'GET /reporting/:tenant/:project/charts/:report/data': (call) => {
    const { bucket, compute } = find(call);
    const { search } = call;
    if (!search.get('today')) refuse(400, 'The day of the device is missing');
    for (const name of ['start', 'end', 'today'])
      if (!isDate(search.get(name))) refuse(400, `${name} is no date`);
    return compute(listFor(call, bucket), search);
  },

  'GET /reporting/:tenant/:project/risk-report/config': () => riskConfig,

  'GET /reporting/:tenant/:project/risk-report/unmitigated-occurrences': (call) =>
    countRisks(listRisks(call), 'Unmitigated'),

  'GET /reporting/:tenant/:project/risk-report/mitigated-occurrences': (call) =>
    countRisks(listRisks(call), 'Mitigated'),

  'GET /reporting/:tenant/:project/risk-report/entries': (call) => {
    // An offset of 20 and a limit of 10 give slice(20, 30). Number(null) is 0, so a call without a
    // limit gets an empty list.
    const [offset, limit] = ['offset', 'limit'].map((name) => Number(call.search.get(name)));
    return listRisks(call)
      .slice(offset, offset + limit)
      .map(toEntry);
  },
};
