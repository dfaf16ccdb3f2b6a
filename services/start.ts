import { startBuiltApp } from './builtApp.ts';
import { startCodes } from './codes/codes.ts';
import { startConfig } from './config/config.ts';
import { startConsoleKey } from './console/access.tsx';
import { startConsole } from './console/console.tsx';
import { startCrashes } from './crashes/crashes.ts';
import { startDocuments } from './documents/documents.ts';
import { FairQueue } from './FairQueue.ts';
import { startFiles } from './files/files.ts';
import { startFunctions } from './functions/functions.ts';
import { openHttp } from './http.ts';
import { startIdentity } from './identity/identity.ts';
import { startInfoPages } from './infoPages/infoPages.tsx';
import { startLinks } from './links/links.ts';
import { startLive } from './live/live.ts';
import { logFailure } from './logFailure.ts';
import { startMaps } from './maps/maps.ts';
import { startOffersTeam } from './offersTeam.ts';
import { startPayments } from './payments/payments.ts';
import { startProviders } from './providers.ts';
import { startPush } from './push/push.ts';
import { startReminders } from './reminders.ts';
import type { Services, StartService } from './Services.ts';
import { toStartError } from './StartError.ts';
import { startSearch } from './search/search.ts';
import { startSeeds } from './seeds/seeds.ts';
import { startServerPages } from './serverPages/serverPages.ts';
import type { Settings } from './settings.ts';
import { startSignOn } from './signOn/signOn.ts';
import { openSql } from './sql/openSql.ts';
import { startSwitches } from './switches.ts';
import { startTriggers } from './triggers/triggers.ts';

/**
 * All services, in the order in which they start. During startup, each service can use those before it in this list.
 */
const allServices: StartService[] = [
  startLive,
  startIdentity,
  startDocuments,
  startSearch,
  startConfig,
  startSwitches,
  startCodes,
  startFunctions,
  startFiles,
  startPush,
  startCrashes,
  startMaps,
  startInfoPages,
  startServerPages,
  startLinks,
  startConsoleKey,
  startSignOn,
  startTriggers,
  startProviders,
  startPayments,
  startReminders,
  startSeeds,
  startOffersTeam,
  startConsole,
  startBuiltApp,
];

const hourMs = 3_600_000;

/**
 * Maximum number of queries that run at the same time. The embedded database can only run one. With a server, half of
 * the connections stay free for other requests.
 */
const maxRunningQueries = { embedded: 1, server: 10 };
/**
 * Pause after each query, as a fraction of its duration. In this time the process handles reads of single documents,
 * which are not queued.
 */
const pauseRatio = 0.05;

export type RunningServices = Services & { close(): Promise<void> };

export async function startServices(settings: Settings): Promise<RunningServices> {
  const { http, address, onSocket, markReady, close: closeHttp } = await openHttp(settings);
  const shutdownHooks: (() => unknown)[] = [];
  const close = async () => {
    await closeHttp();
    for (const hook of shutdownHooks.splice(0).reverse()) await hook();
  };
  try {
    const sql = await openSql(settings);
    shutdownHooks.push(sql.close);
    const onShutdown = (hook: () => unknown) => void shutdownHooks.push(hook);
    const runHourly = (name: string, task: () => Promise<unknown>) => {
      let lastRun: Promise<unknown> = Promise.resolve();
      const run = () => {
        lastRun = lastRun.then(task).catch((error) => logFailure(`${name} failed:`, error));
      };
      run();
      const timer = setInterval(run, hourMs).unref();
      onShutdown(() => {
        clearInterval(timer);
        return lastRun;
      });
    };
    const queryQueue = new FairQueue(
      settings.databaseUrl ? maxRunningQueries.server : maxRunningQueries.embedded,
      pauseRatio,
    );
    const services = {
      settings,
      sql,
      queryQueue,
      http,
      address,
      onSocket,
      runHourly,
      onShutdown,
      close,
    } as RunningServices;
    for (const start of allServices) Object.assign(services, await start(services));
    markReady();
    return services;
  } catch (error) {
    await close();
    throw toStartError(error);
  }
}
