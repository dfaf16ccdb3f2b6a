// Lets the app start without a network, and brings people from the phone's notices into it. The page itself comes from
// the network whenever there is one, so that each start runs the newest build. Answers of the services are never kept.

const patience = 5000;

const isApp = ({ origin, pathname }) => origin === location.origin && !/^\/(services|console|l|p)(\/|$)/.test(pathname);
const openCache = () => caches.open('build');
/** A full device: all comes from the network then. */
const cannotKeep = () => undefined;

addEventListener('install', () => skipWaiting());
addEventListener('activate', (event) => event.waitUntil(Promise.all([clients.claim(), askEarly()])));

/** The browser asks for the page while this worker still starts, where it can. */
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

/** Another page is another build: the files of the former one go. Pages of the services are none of the app's. */
async function keepPage(page, former) {
  const text = await page.clone().text();
  // It took too long, and the former one is shown.
  if (former?.bodyUsed) return;
  if (!text.includes('id="app"') || text === (await former?.clone().text())) return;
  if (former) await caches.delete('build');
  await (await openCache()).put('/', page);
}

/** Their names change with their content. */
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

/** What a page had loaded before this worker was there. The browser still has it, so it does not travel again. */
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
