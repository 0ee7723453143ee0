/*
 * Keeps the application in the browser, so that it starts without a network; every screen, also one that nobody has
 * opened yet. It never answers for the platform. The build writes `build` above this text: the version, its main
 * script, and its files with a digest for each whose content must be exact.
 */
/* global build */
const prefix = 'veldra-';
const current = prefix + build.version;
const scope = new URL(self.registration.scope).pathname;

/** So long does a slow network have for the start page when there is one here. */
const patience = 3000;

self.addEventListener('install', (event) => event.waitUntil(install()));
self.addEventListener('activate', (event) => event.waitUntil(activate()));
self.addEventListener('fetch', (event) => {
  const { request } = event;
  const { origin, pathname } = new URL(request.url);
  if (request.method !== 'GET' || origin !== location.origin || !pathname.startsWith(scope)) return;
  const file = pathname.slice(scope.length);
  if (request.destination === 'document') event.respondWith(openStartPage(event));
  else if (file === 'environment.json') event.respondWith(readLatest(event, file));
  else if (file in build.files || isScript(file)) event.respondWith(readFile(request));
});

async function install() {
  await keepAll();
  await self.skipWaiting();
}

/** Where it breaks off, it goes on from there at the next visit. The start page comes last, and vouches for the others. */
async function keepAll() {
  const cache = await caches.open(current);
  await Promise.all(
    Object.entries(build.files).map(async ([file, integrity]) => {
      if (await cache.match(file)) return;
      // A digest in the name of a file: where an older version has it, it is the same.
      const known = integrity && (await caches.match(file));
      await cache.put(file, known || (await download(file, { integrity })));
    }),
  );
  const page = await download(scope);
  if (!(await keepStartPage(cache, page))) throw new Error('The start page is of another version');
}

/** Takes over at once. A page that is still open may ask for files of the version before. */
async function activate() {
  const others = (await caches.keys()).filter((name) => name.startsWith(prefix) && name !== current);
  await Promise.all(others.slice(0, -1).map((name) => caches.delete(name)));
  await self.clients.claim();
}

async function download(file, options) {
  const response = await fetch(file, { cache: 'no-cache', ...options });
  if (!response.ok) throw new Error(`${file} answers ${response.status}`);
  return response;
}

/** Of another version it would ask for files that are not here. */
async function keepStartPage(cache, page) {
  if (!page.ok || !page.headers.get('content-type')?.includes('text/html')) return false;
  const text = await page.text();
  if (!text.includes(build.main)) return false;
  // Made anew, since browsers refuse a start page that remembers a redirection.
  await cache.put(scope, new Response(text, { headers: page.headers }));
  return true;
}

/** Comes from the network whenever that can be: a deployment writes its settings into it. */
async function openStartPage(event) {
  const cache = await caches.open(current);
  const kept = await cache.match(scope);
  const latest = fetch(event.request);
  // A browser may throw away the files and leave the worker.
  const keep = (page) => (kept ? keepStartPage(cache, page.clone()) : keepAll());
  event.waitUntil(latest.then(keep).catch(() => undefined));
  if (!kept) return latest;
  const late = new Promise((resolve) => setTimeout(resolve, patience, kept));
  const page = await Promise.race([latest, late]).catch(() => kept);
  if (page === kept) return kept;
  // Elsewhere in the folder others may keep pages of their own.
  const isOurs = new URL(event.request.url).pathname !== scope || (await isStartPage(page));
  return isOurs && page.status < 500 ? page : kept;
}

/** Also a newer one; what a gateway puts there, to say that all is being mended, is none. */
async function isStartPage(page) {
  // A company may ask for a sign-in first.
  if (page.type === 'opaqueredirect' || page.redirected) return true;
  return page.ok && /main-[\w-]+\.js/.test(await page.clone().text());
}

async function readLatest({ request }, file) {
  const cache = await caches.open(current);
  try {
    const response = await fetch(request);
    if (response.ok) await cache.put(file, response.clone());
    return response;
  } catch (error) {
    const kept = await cache.match(file);
    if (kept) return kept;
    throw error;
  }
}

const isScript = (file) => /^[\w-]+-[\w-]{8}\.(js|css)$/.test(file);

async function readFile(request) {
  const cache = await caches.open(current);
  return (await cache.match(request)) ?? (await caches.match(request)) ?? fetch(request);
}
