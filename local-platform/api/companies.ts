/*
 * Lists, shows, adds and changes companies, which live in an array of the state's content.
 * Permission works on two levels: demand covers a company as a whole, while the tests from
 * fieldsFor decide on name and status one by one. Input passes through toCompany, which checks it
 * and drops unknown members; output passes through hide.
 */
import { isFilled, isText, listOf, optional, recordOf } from '../answer-shapes.ts';
import type { Call, Routes } from '../call.ts';
import type { Company } from '../content/shapes.ts';
import { refuse } from '../http.ts';
import type { FieldTest } from '../permissions.ts';

type Values = Record<string, unknown>;

export const companyRoutes: Routes = {
  'GET /v0/companies': (call) => {
    const sees = call.fieldsFor('List', ['companies']);
    return call.list(call.state.content.companies, ['companies']).map((company) => hide(company, sees));
  },

  'GET /v0/companies/:id': (call) => show(call, companyOf(call, 'Read')),

  'POST /v0/companies': (call) => {
    const { companies } = call.state.content;
    // The order of the spread matters: "Pending" is a mere default, but an id in the body is
    // overridden.
    const company = toCompany({ status: 'Pending', ...call.json, id: String(companies.length + 1) });
    call.demand('Add', ['companies'], company);
    companies.push(company);
    return show(call, company);
  },

  /** What the caller can see and leaves out is gone. */
  'PUT /v0/companies/:id': (call) => {
    const company = companyOf(call, 'Update');
    const path = ['companies', company.id];
    const sees = call.fieldsFor('Read', path, company);
    const writes = call.fieldsFor('Update', path, company);
    // Fields hidden from the caller are filled in from the stored company. If the status is hidden
    // and "Active", a body with just a name keeps it "Active" instead of failing for want of a
    // status.
    const hidden = listedFields.filter((field) => !sees(field)).map((field) => [field, company[field]]);
    const next = toCompany({ ...Object.fromEntries(hidden), ...call.json, id: company.id });
    // Only a changed value counts, so a caller may send back a field unchanged without the right
    // to write it.
    const forbidden = listedFields.find((field) => !writes(field) && company[field] !== next[field]);
    if (forbidden) refuse(403, `You may not change ${forbidden}`);
    const { companies } = call.state.content;
    companies[companies.indexOf(company)] = next;
    return show(call, next);
  },
};

/** What field lists speak of. */
const listedFields = ['name', 'status'] as const;

const isCompany = recordOf({
  name: isFilled,
  status: (status) => ['Pending', 'Active', 'Inactive'].includes(status as string),
  claims: optional(listOf(recordOf({ type: isText, value: isText }))),
});

function toCompany({ id, name, status, claims }: Values): Company {
  const company = { id, name, status, claims: claims ?? undefined };
  return isCompany(company) ? (company as Company) : refuse(400, 'A company needs a name and a status');
}

function hide(company: object, sees: FieldTest): object {
  // Keys other than name and status, such as id and claims, pass without a test.
  const isSeen = ([key]: [string, unknown]) => !listedFields.includes(key as 'name') || sees(key);
  return Object.fromEntries(Object.entries(company).filter(isSeen));
}

function show(call: Call, company: Company): object {
  return hide(company, call.fieldsFor('Read', ['companies', company.id], company));
}

function companyOf(call: Call, action: 'Read' | 'Update'): Company {
  const { id } = call.params;
  const company = call.state.content.companies.find((one) => one.id === id);
  if (!company) refuse(404, `There is no company ${id}`);
  call.demand(action, ['companies', id], company);
  return company;
}
