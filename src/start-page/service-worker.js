/*
 * Keeps the application in the browser, so that it starts without a network; every screen, also one that nobody has
 * opened yet. It never answers for the platform. The build writes `build` above this text: the version, its main
 * script, the ways in from outside, and its files with a digest for each whose content must be exact.
 */
/* global build */
const scope = new URL(self.registration.scope).pathname;
/** Another deployment in a folder below keeps versions of its own; the first releases named no place. */
const prefix = `${scope}veldra-`;
const isKeptHere = (name) => name.startsWith(prefix) || name.startsWith('veldra-');
const current = prefix + build.version;
/** Kinds of files that run no script, whoever opens them. Browsers guess that of a stream, and take the last of a list. */
const passive = /^(application|audio|font|image|text|video)\/(?!x?html|xml|xsl|unknown|octet-stream)[^+,]+$/i;
const waysIn = new RegExp(build.waysIn);

/** So long does a slow network have when somebody asks for the latest start page and there is one here. */
const patience = 3000;
const settings = 'environment.json';
/**
 * Stands beside the start page while that may answer before the network does. It goes with news, since Safari does not
 * say which start is a reload, and where a newer version has been seen or can't be kept: nobody falls back to ours.
 * Taken away rather than written, which works on a full disk, too.
 */
const upToDate = 'up-to-date';

self.addEventListener('install', (event) => event.waitUntil(install()));
self.addEventListener('activate', (event) => event.waitUntil(activate()));
self.addEventListener('fetch', (event) => {
  const { request } = event;
  const { origin, pathname } = new URL(request.url);
  if (request.method !== 'GET' || origin !== location.origin || !pathname.startsWith(scope)) return;
  // What belongs to the platform, where it answers at the address of the application.
  const readings = [unescape(pathname), resolve(pathname)];
  if (readings.some((path) => /^\/+v0\//.test(path))) {
    if (request.mode === 'navigate') event.respondWith(openUpload(request));
    return;
  }
  if (readings.some((path) => /^\/+oauth/.test(path))) return;
  const file = fileOf(request);
  if (file === settings) event.respondWith(readSettings(event));
  else if (file in build.files || isScript(file)) event.respondWith(readFile(request));
  else if (request.destination === 'document' && isPage(file)) event.respondWith(openStartPage(event));
});

/** As servers do: a hostile link may hide in signs where it leads. */
function resolve(pathname) {
  const parts = [];
  for (const part of unescape(pathname).split(/[/\\]/)) {
    if (part === '..') parts.pop();
    else if (part && part !== '.') parts.push(part);
  }
  return `/${parts.join('/')}`;
}

async function install() {
  await keepAll().catch(async (error) => {
    // On a full disk nobody must be left with the version before for good.
    if (error.name === 'QuotaExceededError') await askNetworkFirst();
    throw error;
  });
  await self.skipWaiting();
}

async function askNetworkFirst() {
  const versions = await Promise.all((await caches.keys()).map((name) => caches.open(name)));
  await Promise.all(versions.map((cache) => cache.delete(upToDate)));
}

/** Where it breaks off, it goes on from there at the next visit. The start page comes last, and vouches for the others. */
async function keepAll() {
  const cache = await caches.open(current);
  await Promise.all(
    Object.entries(build.files).map(async ([file, integrity]) => {
      if (await cache.match(file)) return;
      // A digest in the name of a file: where an older version has it, it is the same.
      const known = integrity && (await caches.match(file));
      const latest = known || (await download(file, { integrity }));
      // A gateway asks for a sign-in, or a deployment is still being copied.
      if (!isWebPage(latest) || file.endsWith('.html')) await cache.put(file, latest);
    }),
  );
  const page = await download(scope);
  // The first page had asked for those beside it before there was a worker. Lost here, they come with the next visit.
  const isComplete = await readSettingsIn(page.clone());
  if (!isComplete) await renewSettings(cache, download(settings)).catch(() => undefined);
  if (!(await keepStartPage(cache, page))) throw new Error('The start page is of another version');
}

/** Takes over at once. A page that is still open may ask for files of the version before. */
async function activate() {
  const others = (await caches.keys()).filter((name) => isKeptHere(name) && name !== current);
  await Promise.all(others.slice(0, -1).map((name) => caches.delete(name)));
  await self.clients.claim();
}

async function download(file, options) {
  const response = await fetch(file, { cache: 'no-cache', ...options });
  if (!response.ok) throw new Error(`${file} answers ${response.status}`);
  return response;
}

const isWebPage = ({ headers }) => !!headers.get('content-type')?.includes('html');

/** Of another version it would ask for files that are not here. */
async function keepStartPage(cache, page) {
  if (!page.ok || !isWebPage(page)) return false;
  const text = await page.text();
  if (!text.includes(build.main)) return false;
  // Made anew, since browsers refuse a start page that remembers a redirection.
  await cache.put(scope, new Response(text, { headers: page.headers }));
  await cache.put(upToDate, new Response());
  return true;
}

/** What the last visit has left opens at once; what the network has instead counts from the next start on. */
async function openStartPage(event) {
  const { request } = event;
  const cache = await caches.open(current);
  const kept = await cache.match(scope);
  const isReload = !(await cache.match(upToDate)) || wantsLatest(request);
  const latest = fetch(request);
  // A link or an identity provider brings people to others, which may have other settings.
  const isOurs = fileOf(request) === '';
  if (kept && isOurs && !isReload) {
    event.waitUntil(renewStartPage(event, cache, kept.clone(), latest).catch(() => undefined));
    return kept;
  }
  // A browser may throw away the files and leave the worker.
  const keep = (page) => (kept ? isOurs && keepOrFollow(cache, page.clone()) : keepAll());
  event.waitUntil(latest.then(keep).catch(() => undefined));
  if (!kept) return latest;
  // Somebody else's page may be slow, or out of order.
  if (!isOurs && !(await isRoute(fileOf(request), kept))) return latest.catch(() => kept);
  const page = await unlessLate(latest, kept);
  const isWanted = !isOurs || (await isStartPage(page)) || (await asksForSignIn(page));
  return isWanted && page.status < 500 ? page : kept;
}

async function keepOrFollow(cache, page) {
  const isNewer = (await isStartPage(page)) && !(await keepStartPage(cache, page));
  if (isNewer) await cache.delete(upToDate);
}

/** Unless they stand after "#", any page may be one. */
async function isRoute(file, kept) {
  if (waysIn.test(file)) return true;
  const beside = (await caches.match(settings))?.text();
  const known = (await readSettingsIn(kept.clone())) ?? (await beside);
  return !/"useHashUrls":\s*true/.test(known);
}

const wantsLatest = ({ cache }) => ['no-cache', 'no-store', 'reload'].includes(cache);

function unlessLate(latest, kept) {
  const late = new Promise((resolve) => setTimeout(resolve, patience, kept));
  return Promise.race([latest, late]).catch(() => kept);
}

async function renewStartPage(event, cache, kept, latest) {
  const page = await latest;
  if (await asksForSignIn(page)) {
    // Only a page can show that.
    const isShown = await fetch(scope).then(isStartPage, () => false);
    return isShown || tellNews(event);
  }
  const [former, present] = await Promise.all([kept, page.clone()].map(readSettingsIn));
  if ((await keepStartPage(cache, page)) && former !== present) await tellNews(event);
}

const readSettingsIn = async (page) =>
  /<template id="env">\s*{[^]*?<\/template>/.exec(await page.text())?.[0];

/** Also a newer one; what a gateway puts there, to say that all is being mended, is none. */
const isStartPage = async (page) => page.ok && /main-[\w-]+\.js/.test(await page.clone().text());

/** A company may want that first, and leads elsewhere for it or puts a page of its own in our place. */
const asksForSignIn = async (page) =>
  page.type === 'opaqueredirect' ||
  page.redirected ||
  page.status === 401 ||
  /<input[^>]+type=["']?password/i.test(await page.clone().text());

/** A page or drawing of a colleague's would run as the application, and could act for whoever opens it. */
async function openUpload(request) {
  const file = await fetch(request);
  if (!file.ok || passive.test(file.headers.get('content-type'))) return file;
  const headers = new Headers(file.headers);
  headers.append('content-security-policy', 'sandbox');
  return new Response(file.body, { headers });
}

/** For deployments that have no settings in the start page. */
async function readSettings(event) {
  const { request } = event;
  const cache = await caches.open(current);
  // A new version has none of its own yet.
  const kept = (await cache.match(settings)) ?? (await caches.match(settings));
  const latest = fetch(request);
  const renewed = renewSettings(cache, latest);
  const isReload = wantsLatest(request);
  const follow = kept && !isReload ? tellChange(event, kept.clone(), renewed) : renewed;
  event.waitUntil(follow.catch(() => undefined));
  if (!kept) return latest;
  return isReload ? unlessLate(renewed, kept) : kept;
}

async function renewSettings(cache, latest) {
  const answer = (await latest).clone();
  const { korvane } = await answer.clone().json();
  if (!answer.ok || !korvane) throw new Error('A gateway has answered in place of the deployment');
  await cache.put(settings, answer.clone());
  return answer;
}

async function tellChange(event, kept, renewed) {
  const [former, present] = await Promise.all([kept, (await renewed).clone()].map((answer) => answer.text()));
  if (former !== present) await tellNews(event);
}

/** The page starts anew, unless somebody has typed. */
async function tellNews({ clientId, resultingClientId }) {
  const cache = await caches.open(current);
  await cache.delete(upToDate);
  const client = await self.clients.get(resultingClientId || clientId);
  client?.postMessage('news');
}

const fileOf = ({ url }) => new URL(url).pathname.slice(scope.length);

/** Files and folders that the build does not know are somebody else's. */
const isPage = (file) => file === 'index.html' || !/(\/|\.\w+)$/.test(file);

const isScript = (file) => /^[\w-]+-[\w-]{8}\.(js|css)$/.test(file);

async function readFile(request) {
  const cache = await caches.open(current);
  // The screens may ask for a picture in a certain size.
  const options = { ignoreSearch: true };
  return (await cache.match(request, options)) ?? (await caches.match(request, options)) ?? fetch(request);
}
