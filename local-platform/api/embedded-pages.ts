/*
 * Answers with a small page of fixed tide times, headed by the place from the query.
 */
import type { Call, Routes } from '../call.ts';
import { Answer } from '../http.ts';

/** Another website, which a project shows inside the application. */
export const embeddedPageRoutes: Routes = {
  'GET /tides': ({ search }: Call) => {
    // The place goes into the HTML as it is, so all but word characters and spaces is removed:
    // "St. Ives!" becomes "St Ives".
    const place = (search.get('place') ?? 'Everywhere').replace(/[^\w ]/g, '');
    const rows = ['03:12 low 0.8 m', '09:24 high 4.1 m', '15:40 low 0.9 m', '21:55 high 4.0 m'];
    const html =
      `<!doctype html><html lang="en"><meta name="viewport" content="width=device-width"><title>Tides</title>` +
      `<body style="font: 1.125rem sans-serif; margin: 2rem"><h1>Tides at ${place}</h1>` +
      `<ul>${rows.map((row) => `<li>${row}</li>`).join('')}</ul></html>`;
    return new Answer(200, html, { 'content-type': 'text/html; charset=utf-8' });
  },
};
