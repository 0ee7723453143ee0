/*
 * Defines the reports of the harbour project, each with the bucket it reads, its chart settings
 * and a function that computes its data. The helpers `incidents` and `inspections` wrap most of
 * them: they add the usual filters to the settings and pass the documents through `select` before
 * the report counts them. The numbers of a dataset follow the order of the labels, or of the
 * severities in the pie charts, so both have to come from the same list.
 */
import type { Document } from '../documents.ts';
import { comparePlaces, compareYears } from './comparisons.ts';
import { isBetween, periodsOf } from './periods.ts';
import type { Report, ReportParams } from './report.ts';

/**
 * The order here is the order of datasets and slices in the charts. An incident with any other
 * severity is counted in none of them.
 */
const severities = [
  { identifier: 'near-miss', name: 'Nearly an accident', color: 'yellow' },
  { identifier: 'injury', name: 'Somebody is hurt', color: 'red' },
  { identifier: 'damage', name: 'Something is broken', color: 'orange' },
];
/**
 * These have to equal the `_display` of a document's site letter for letter, as the reports by
 * site compare with it. The filter of the page compares the `code` instead.
 */
const sites = ['Bridge deck', 'Café & ferry pier', 'West tower'];

const severityFilter = {
  identifier: 'severity',
  type: 'MultiChoice',
  label: 'How bad',
  options: severities.map(({ identifier, name }) => ({ identifier, name })),
};
const siteFilter = {
  identifier: 'site',
  type: 'Lookup',
  label: 'Site',
  loader: { type: 'Collection', id: 'sites', identifierProperty: 'code' },
  customPosition: true,
};
const dateFilters = { startDate: true, endDate: true, presetRanges: true, intervals: true };

/**
 * "severity=injury,damage" gives ['injury', 'damage']; a missing or empty parameter gives an empty
 * list, which `select` takes as no filter.
 */
const listOf = (params: ReportParams, name: string) => params.get(name)?.split(',').filter(Boolean) ?? [];
const siteOf = (document: Document) => document['site'] as { _display: string; code?: string } | undefined;
/**
 * Incidents carry `happenedAt` and inspections `inspectedOn`, so one `select` serves both buckets.
 */
const dayOf = (document: Document) => document['happenedAt'] ?? document['inspectedOn'];

/** Those that pass the filters of the page, the dates included. */
function select(documents: Document[], params: ReportParams): Document[] {
  // A filter holds back only documents that have the member it looks at: with severity=injury an
  // incident with "damage" drops out, but an inspection, having no severity, stays. A site without
  // a code does drop out as soon as sites are chosen.
  const [chosenSeverities, chosenSites] = [listOf(params, 'severity'), listOf(params, 'site')];
  return documents.filter(
    (document) =>
      isBetween(dayOf(document), params.get('start'), params.get('end')) &&
      (!chosenSeverities.length ||
        !document['severity'] ||
        chosenSeverities.includes(String(document['severity']))) &&
      (!chosenSites.length || !siteOf(document) || chosenSites.includes(siteOf(document)?.code ?? '')),
  );
}

const countBy = (documents: Document[], test: (document: Document) => boolean) =>
  documents.filter(test).length;

/**
 * Gives one count for each severity, in the order of `severities`, zeros included.
 */
const bySeverity = (documents: Document[]) =>
  severities.map(({ identifier }) => countBy(documents, ({ severity }) => severity === identifier));

/**
 * Builds a report on incidents. The given settings are spread last, so a report can replace the
 * usual filters with its own.
 */
const incidents = (
  config: Report['config'],
  compute: (documents: Document[], params: ReportParams) => ReturnType<Report['compute']>,
): Report => ({
  bucket: 'incidents',
  config: { customFilters: [severityFilter], dateFilters, ...config },
  // `compute` gets a new array, made by the filter in `select`, so a report may sort it in place,
  // as 'latest-incidents' does. The parameters go along for reports that divide the time into
  // periods.
  compute: (documents, params) => compute(select(documents, params), params),
});

const inspections = (
  config: Report['config'],
  compute: (documents: Document[], params: ReportParams) => ReturnType<Report['compute']>,
): Report => ({
  bucket: 'inspections',
  config: { customFilters: [siteFilter], dateFilters, ...config },
  // The same order as for incidents: filter first, then count, so `compute` never sees a document
  // outside the chosen dates.
  compute: (documents, params) => compute(select(documents, params), params),
});

/**
 * Serves the pie, the ring and the areas alike. There is a single dataset, so `color` is a list
 * with one entry for each slice. Counts of 3, 1 and 0 give the tooltips "Nearly an accident: 3",
 * "Somebody is hurt: 1" and "Something is broken: 0".
 */
const slices = (documents: Document[]) => {
  const data = bySeverity(documents);
  const names = severities.map(({ name }) => name);
  const tooltips = names.map((name, index) => `${name}: ${data[index]}`);
  return { labels: names, datasets: [{ data, tooltips, color: severities.map(({ color }) => color) }] };
};

/**
 * Cuts the hour out of the text as it is written, without any change of time zone:
 * "2024-03-01T14:30" gives 14. The scatter chart adds the minutes as a fraction, so this incident
 * lies at 14.5.
 */
const hourOf = (document: Document) => Number(String(document['happenedAt']).slice(11, 13));

/** Whatever time the page asks for. */
const ofAllYears = (params: ReportParams): ReportParams => {
  // Leaves out the two dates and keeps the rest, such as the severity. The copy keeps the page's
  // own parameters unchanged.
  const others = [...params].filter(([name]) => !['start', 'end'].includes(name));
  return new URLSearchParams(others);
};

export const harbourReports: Record<string, Report> = {
  'years-compared': {
    bucket: 'incidents',
    config: {
      title: 'Incidents of the latest years',
      chartType: 'bar',
      width: 6,
      customFilters: [severityFilter],
      yAxis: { label: 'Incidents', ticks: { precision: 0 } },
    },
    // Does not go through `incidents`, which would offer date filters and apply them: with one
    // month chosen, the earlier years would have nothing left to compare.
    compute: (documents, params) => compareYears(select(documents, ofAllYears(params))),
  },
  'places-compared': incidents(
    {
      title: 'Where accidents happen',
      chartType: 'bar',
      width: 6,
      xAxis: { stacked: true },
      yAxis: { label: 'Incidents', stacked: true, ticks: { precision: 0 } },
    },
    (documents) => comparePlaces(documents, severities),
  ),
  'incidents-over-time': incidents(
    {
      title: 'Incidents over time',
      chartType: 'bar',
      width: 12,
      xAxis: { stacked: true },
      yAxis: { label: 'Incidents', stacked: true, ticks: { precision: 0 } },
    },
    (documents, params) => {
      // Labels and data come from the same periods, so the third number of each dataset belongs to
      // the third label. Periods without incidents stay in as zeros.
      const periods = periodsOf(params);
      return {
        labels: periods.map(({ name }) => name),
        datasets: severities.map(({ identifier, name, color }) => ({
          label: name,
          color,
          data: periods.map(({ holds }) =>
            countBy(documents, (one) => one['severity'] === identifier && holds(one['happenedAt'])),
          ),
        })),
      };
    },
  ),
  'inspections-over-time': inspections(
    {
      title: 'Inspections over time',
      chartType: 'line',
      width: 12,
      yAxis: { label: 'Inspections', ticks: { min: 0, precision: 0 } },
    },
    (documents, params) => {
      // Here the datasets are the fixed sites, so a site without inspections still gets its line,
      // at zero.
      const periods = periodsOf(params);
      return {
        labels: periods.map(({ name }) => name),
        datasets: sites.map((site) => ({
          label: site,
          tension: 0.3,
          data: periods.map(({ holds }) =>
            countBy(documents, (one) => siteOf(one)?._display === site && holds(one['inspectedOn'])),
          ),
        })),
      };
    },
  ),
  'severity-pie': incidents({ title: 'How bad they were', chartType: 'pie', width: 6 }, slices),
  'severity-ring': incidents(
    {
      title: 'The same as a ring',
      chartType: 'doughnut',
      width: 6,
      datalabels: { display: true, content: 'value', color: '#000' },
    },
    slices,
  ),
  'severity-area': incidents({ title: 'The same as areas', chartType: 'polarArea', width: 4 }, slices),
  'incidents-by-hour': incidents({ title: 'At what time', chartType: 'radar', width: 4 }, (documents) => {
    // Each label stands for two hours: an incident at 07:45 counts under "6:00", one at 19:10
    // under "18:00". Those before 6 or from 20 on are not shown.
    const hours = [6, 8, 10, 12, 14, 16, 18];
    return {
      labels: hours.map((hour) => `${hour}:00`),
      datasets: [
        {
          label: 'Incidents',
          data: hours.map((hour) => countBy(documents, (one) => [hour, hour + 1].includes(hourOf(one)))),
        },
      ],
    };
  }),
  'hour-and-day': incidents(
    {
      title: 'Day of the month and hour',
      chartType: 'scatter',
      width: 4,
      xAxis: { label: 'Day', ticks: { min: 0, max: 32 } },
      yAxis: { label: 'Hour', ticks: { min: 0, max: 24 } },
    },
    (documents) => ({
      labels: [],
      datasets: [
        {
          label: 'Incidents',
          color: '12',
          data: documents.map((one) => ({
            x: Number(String(one['happenedAt']).slice(8, 10)),
            y: hourOf(one) + Number(String(one['happenedAt']).slice(14, 16)) / 60,
          })),
        },
      ],
    }),
  ),
  'sites-compared': inspections(
    {
      title: 'Sites compared',
      chartType: 'bubble',
      width: 6,
      xAxis: { label: 'Inspections' },
      yAxis: { label: 'Approved' },
    },
    (documents) => ({
      labels: [],
      datasets: sites.map((site) => {
        const own = documents.filter((one) => siteOf(one)?._display === site);
        const approved = countBy(own, ({ _state }) => _state === 'Approved');
        // One bubble for each site. With 9 inspections, 4 of them approved, it lies at x 9 and y 4
        // with radius 6 + 3 = 9. The 6 keeps a site without inspections visible, and the root
        // keeps busy sites from covering the others.
        return { label: site, data: [{ x: own.length, y: approved, r: 6 + Math.sqrt(own.length) }] };
      }),
    }),
  ),
  'states-of-inspections': inspections(
    { title: 'How far inspections are', chartType: 'bar', width: 6 },
    (documents) => {
      // A fixed list keeps the bars in the order of the work and shows a state that no inspection
      // is in as zero. Inspections in another state are not counted.
      const states = ['Draft', 'Submitted', 'Approved'];
      return {
        labels: states,
        datasets: [
          {
            label: 'Inspections',
            data: states.map((state) => countBy(documents, (one) => one['_state'] === state)),
          },
        ],
      };
    },
  ),
  'latest-incidents': incidents(
    { title: 'The latest incidents', chartType: 'table', width: 12 },
    (documents) => ({
      labels: ['Number', { value: 'What happened' }, 'When', 'How bad'],
      datasets: documents
        .sort((a, b) => String(b['happenedAt']).localeCompare(String(a['happenedAt'])))
        .slice(0, 10)
        .map((one) => ({
          data: [
            { value: one['_seqId'], bold: true, hyperlink: `form-data/incidents/${one.id}` },
            one['title'],
            String(one['happenedAt']).replace('T', ' ').slice(0, 16),
            {
              value: severities.find(({ identifier }) => identifier === one['severity'])?.name,
              italic: one['severity'] === 'near-miss',
            },
          ],
        })),
    }),
  ),
  'people-of-incidents': incidents(
    { title: 'Who reports', chartType: 'bar', width: 6, yAxis: { ticks: { precision: 0 } } },
    (documents) => {
      // The names come from the filtered incidents, so whoever reported nothing in the chosen time
      // has no bar. They are in alphabetical order, not by count.
      const people = [...new Set(documents.map((one) => String(one['_createdBy'])))].sort();
      return {
        labels: people,
        datasets: [
          {
            label: 'Incidents',
            data: people.map((name) => countBy(documents, (one) => one['_createdBy'] === name)),
          },
        ],
      };
    },
  ),
  'closed-incidents': incidents({ title: 'Closed or open', chartType: 'pie', width: 6 }, (documents) => {
    const closed = countBy(documents, ({ _state }) => _state === 'Closed');
    // Every state but "Closed" counts as open, so both slices add up to all incidents: 10 with 4
    // closed give 4 and 6.
    const data = [closed, documents.length - closed];
    return {
      labels: ['Closed', 'Open'],
      datasets: [{ data, tooltips: [`Closed: ${data[0]}`, `Open: ${data[1]}`], color: ['darkGreen', 'red'] }],
    };
  }),
};
