import type { Call, Routes } from '../call.ts';
import type { Company } from '../content/shapes.ts';
import { refuse } from '../http.ts';

export const companyRoutes: Routes = {
  'GET /v0/companies': (call) => call.list(call.state.content.companies, ['companies']),

  'GET /v0/companies/:id': (call) => companyOf(call, 'Read'),

  'POST /v0/companies': (call) => {
    call.demand('Add', ['companies'], call.json);
    const { companies } = call.state.content;
    const company = { status: 'Pending', ...call.json, id: String(companies.length + 1) } as Company;
    companies.push(company);
    return company;
  },

  'PUT /v0/companies/:id': (call) => {
    const company = companyOf(call, 'Update');
    return Object.assign(company, call.json, { id: company.id });
  },
};

function companyOf(call: Call, action: 'Read' | 'Update'): Company {
  const { id } = call.params;
  const company = call.state.content.companies.find((one) => one.id === id);
  if (!company) refuse(404, `There is no company ${id}`);
  call.demand(action, ['companies', id], company);
  return company;
}
