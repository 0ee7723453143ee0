/*
 * Plays a sign-in with an outside provider. The authorize page offers a way back for each matching
 * user, with a code that the authorization_code grant of the token endpoint redeems. Where the
 * directory service stands in between, a state registered beforehand tells its callback which
 * address to return to. Codes and states are both kept as tickets, told apart by the prefix of
 * their key.
 */
import { randomUUID } from 'node:crypto';
import type { Call, Routes } from '../call.ts';
import { Answer, refuse } from '../http.ts';

/**
 * The identity providers of the tenant, all played by one page: it offers every user, and to refuse. The
 * directory service, which some providers return to first, hands their answer on to the application.
 */
export const identityProviderRoutes: Routes = {
  'GET /identity/:provider/authorize': (call) => {
    const { provider } = call.params;
    // A missing redirect_uri becomes empty text, which the test below refuses as no valid address.
    const { client_id: clientId, redirect_uri: redirectUri = '', ...query } = Object.fromEntries(call.search);
    if (providerOf(call, provider)['clientId'] !== clientId) refuse(400, `Unknown client ${clientId}`);
    if (query['response_type'] !== 'code' || !query['state'])
      refuse(400, 'Only codes are given, for a state');
    if (!URL.canParse(redirectUri)) refuse(400, `There is no way back to "${redirectUri}"`);

    // Builds one choice on the page: a form that posts the fields if the caller asked for
    // form_post, else a link with the fields in its query. Both carry the caller's state back
    // unchanged.
    const wayBack = (label: string, answer: Record<string, string>) => {
      const fields = { ...answer, state: query['state'], tenant: call.state.content.tenant };
      const isPosted = query['response_mode'] === 'form_post';
      return isPosted ? form(redirectUri, fields, label) : link(redirectUri, fields, label);
    };
    // A login_hint narrows the choice to that one user; inactive users are left out either way.
    const users = call.state.content.users.filter(
      ({ username, isActive }) => isActive && (!query['login_hint'] || username === query['login_hint']),
    );
    const accept = users.map(({ username }) => {
      // Codes are made when the page is shown, not when a choice is clicked: three active users
      // mean three tickets, of which two may stay unused.
      const code = randomUUID();
      call.state.tickets.set(`code ${code}`, { username, redirectUri, providerId: provider });
      return wayBack(`Sign in as ${username}`, { code });
    });
    const denial = { error: 'access_denied', error_description: 'You refused to sign in' };
    return page(`Identity provider ${provider}`, [...accept, wayBack('Refuse', denial)]);
  },

  'POST /directory/:kind/callback': (call) => {
    const {
      state = '',
      code,
      error_description: reason,
    } = Object.fromEntries(new URLSearchParams(call.body.toString()));
    const { returnUrl, providerId } =
      call.state.tickets.get(`state ${state}`) ?? refuse(400, 'Unknown state');
    // Without a code the user has refused, and the application gets the reason instead.
    const answer = new URLSearchParams(code ? { code, provider_id: providerId } : { reason });
    // Status 303 makes the browser go on with a GET, although it came here with a POST.
    return new Answer(303, undefined, { location: `${returnUrl}?${answer}` });
  },
};

/** Where the directory service shall return to is agreed upon with the platform beforehand. */
export const directoryRoutes: Routes = {
  'POST /v0/oidc/states': (call) => {
    const { returnUrl, providerId } = call.json;
    if (typeof returnUrl !== 'string' || !URL.canParse(returnUrl))
      refuse(400, 'returnUrl must be an address');
    const state = randomUUID();
    // The id becomes text because it later goes into a query, and the token endpoint compares it
    // as text.
    call.state.tickets.set(`state ${state}`, { returnUrl, providerId: String(providerId) });
    return { state };
  },
};

function providerOf(call: Call, id: string): Record<string, unknown> {
  const providers = call.state.content.settings['authProviders'] as Record<string, unknown>[];
  return (
    providers.find((provider) => String(provider['id']) === id) ?? refuse(404, `No identity provider ${id}`)
  );
}

function link(address: string, fields: Record<string, string>, label: string): string {
  // Going through URL keeps the parameters the address already has, and set encodes the new
  // values.
  const url = new URL(address);
  for (const [name, value] of Object.entries(fields)) url.searchParams.set(name, value);
  return `<p><a href="${escape(url.href)}">${escape(label)}</a></p>`;
}

function form(address: string, fields: Record<string, string>, label: string): string {
  const inputs = Object.entries(fields).map(
    ([name, value]) => `<input type="hidden" name="${name}" value="${escape(value)}">`,
  );
  return `<form method="post" action="${escape(address)}">${inputs.join('')}<button>${escape(label)}</button></form>`;
}

function page(title: string, choices: string[]): Answer {
  const head = `<meta name="viewport" content="width=device-width"><title>${title}</title>`;
  const html = `<!doctype html><html lang="en">${head}<h1>${title}</h1>${choices.join('\n')}</html>`;
  return new Answer(200, html, { 'content-type': 'text/html; charset=utf-8' });
}

function escape(text: string): string {
  // Replaces each character by its numeric reference, a double quote by number 34. Single quotes
  // stay, so attributes built with this must use double quotes.
  return text.replace(/[&<>"]/g, (character) => `&#${character.charCodeAt(0)};`);
}
