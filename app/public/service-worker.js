// Lets the app start without a network, and opens it when a notification is tapped. The page itself is loaded from the
// network whenever possible, so that each start runs the newest build. Responses of the services are never cached.

const pageTimeoutMs = 5000;

const isApp = ({ origin, pathname }) => origin === location.origin && !/^\/(services|console|l|p)(\/|$)/.test(pathname);
const openCache = () => caches.open('build');
/** For a device without free storage: everything is then loaded from the network. */
const ignoreFullStorage = () => undefined;

addEventListener('install', () => skipWaiting());
addEventListener('activate', (event) => event.waitUntil(Promise.all([clients.claim(), enablePreload()])));

/** Lets the browser request the page while this worker is still starting, if the browser supports it. */
const enablePreload = () => registration.navigationPreload?.enable();

addEventListener('fetch', (event) => {
  const { request } = event;
  const address = new URL(request.url);
  if (request.method !== 'GET' || !isApp(address)) return;
  if (request.mode === 'navigate') event.respondWith(loadPage(event));
  else if (address.pathname.startsWith('/assets/')) event.respondWith(loadFile(request));
});

async function loadPage({ request, preloadResponse }) {
  const cached = await find('/');
  const load = async () => {
    const page = (await preloadResponse) ?? (await fetch(request.url));
    if (page.ok) await cachePage(page.clone(), cached).catch(ignoreFullStorage);
    return page;
  };
  const timeout = new Promise((resolve) => setTimeout(resolve, pageTimeoutMs, cached));
  return (await Promise.race(cached ? [load(), timeout] : [load()]).catch(() => cached)) ?? Response.error();
}

/** A changed page means a new build, so the old build's files are deleted. Ignores pages of the services. */
async function cachePage(page, cachedPage) {
  const text = await page.clone().text();
  // Loading took too long, and the cached page is already being shown.
  if (cachedPage?.bodyUsed) return;
  if (!text.includes('id="app"') || text === (await cachedPage?.clone().text())) return;
  if (cachedPage) await caches.delete('build');
  await (await openCache()).put('/', page);
}

/** The cached file is always current, because file names change with their content. */
async function loadFile(request) {
  const cached = await find(request);
  if (cached) return cached;
  const file = await fetch(request);
  const copy = file.ok && file.clone();
  if (copy)
    openCache()
      .then((cache) => cache.put(request, copy))
      .catch(ignoreFullStorage);
  return file;
}

const find = (request) =>
  openCache()
    .then((cache) => cache.match(request))
    .catch(ignoreFullStorage);

/** Caches what a page loaded before this worker was active. The files come from the browser's HTTP cache. */
addEventListener('message', (event) => {
  const addFiles = async () => {
    const cache = await openCache();
    for (const address of event.data.keep) if (!(await cache.match(address))) await cache.add(address);
  };
  event.waitUntil(addFiles());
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
