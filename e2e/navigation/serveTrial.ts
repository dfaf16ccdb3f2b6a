import { fileURLToPath } from 'node:url';
import { createServer } from 'vite';

const root = fileURLToPath(new URL('../..', import.meta.url));

/** Serves the trial app in place of the real one, at every address. */
export async function serveTrial(): Promise<{ address: string; close(): Promise<void> }> {
  const server = await createServer({
    configFile: `${root}vite.config.ts`,
    cacheDir: `${root}node_modules/.vite/trial`,
    logLevel: 'error',
    server: { port: 0, host: '127.0.0.1', hmr: false, fs: { allow: [root] } },
    plugins: [
      {
        name: 'trial',
        transformIndexHtml: {
          order: 'pre',
          handler: (page) => page.replace('/user/main.tsx', `/@fs${root}e2e/navigation/trial.tsx`),
        },
      },
    ],
  });
  await server.listen();
  return { address: server.resolvedUrls?.local[0] ?? '', close: () => server.close() };
}
