// Lets the app start without a network, and opens it when a notification is tapped. The page itself is loaded from the
// network whenever possible, so that each start runs the newest build. Responses of the services are never cached.

const patience = 5000;

const isApp = ({ origin, pathname }) => origin === location.origin && !/^\/(services|console|l|p)(\/|$)/.test(pathname);
const openCache = () => caches.open('build');
/** For a device without free storage: everything is then loaded from the network. */
const cannotKeep = () => undefined;

addEventListener('install', () => skipWaiting());
addEventListener('activate', (event) => event.waitUntil(Promise.all([clients.claim(), askEarly()])));

/** Lets the browser request the page while this worker is still starting, if the browser supports it. */
const askEarly = () => registration.navigationPreload?.enable();

addEventListener('fetch', (event) => {
  const { request } = event;
  const address = new URL(request.url);
  if (request.method !== 'GET' || !isApp(address)) return;
  if (request.mode === 'navigate') event.respondWith(answerPage(event));
  else if (address.pathname.startsWith('/assets/')) event.respondWith(answerFile(request));
});

async function answerPage({ request, preloadResponse }) {
  const kept = await find('/');
  const load = async () => {
    const page = (await preloadResponse) ?? (await fetch(request.url));
    if (page.ok) await keepPage(page.clone(), kept).catch(cannotKeep);
    return page;
  };
  const enough = new Promise((resolve) => setTimeout(resolve, patience, kept));
  return (await Promise.race(kept ? [load(), enough] : [load()]).catch(() => kept)) ?? Response.error();
}

/** A changed page means a new build, so the old build's files are deleted. Ignores pages of the services. */
async function keepPage(page, former) {
  const text = await page.clone().text();
  // Loading took too long, and the cached page is already being shown.
  if (former?.bodyUsed) return;
  if (!text.includes('id="app"') || text === (await former?.clone().text())) return;
  if (former) await caches.delete('build');
  await (await openCache()).put('/', page);
}

/** The cached file is always current, because file names change with their content. */
async function answerFile(request) {
  const kept = await find(request);
  if (kept) return kept;
  const file = await fetch(request);
  const copy = file.ok && file.clone();
  if (copy)
    openCache()
      .then((cache) => cache.put(request, copy))
      .catch(cannotKeep);
  return file;
}

const find = (request) =>
  openCache()
    .then((cache) => cache.match(request))
    .catch(cannotKeep);

/** Caches what a page loaded before this worker was active. The files come from the browser's HTTP cache. */
addEventListener('message', (event) => {
  const keep = async () => {
    const cache = await openCache();
    for (const address of event.data.keep) if (!(await cache.match(address))) await cache.add(address);
  };
  event.waitUntil(keep());
});

addEventListener('notificationclick', (event) => {
  event.notification.close();
  event.waitUntil(openRoute(event.notification.data));
});

async function openRoute(route) {
  const windows = await clients.matchAll({ type: 'window', includeUncontrolled: true });
  const app = windows.find(({ url }) => isApp(new URL(url)));
  if (!app) return clients.openWindow(/^\/(?!\/)/.test(route) ? route : '/');
  app.postMessage({ route });
  await app.focus();
}
