import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { build, preview } from 'vite';
import { test } from './test.ts';

const configFile = fileURLToPath(new URL('../vite.config.ts', import.meta.url));

/**
 * Builds and serves a test page from `e2e` instead of the app. `services` is the address of the services it can use.
 */
export async function serveTestPage(
  page: string,
  services?: string,
): Promise<{ address: string; close(): Promise<void> }> {
  const outDir = mkdtempSync(join(tmpdir(), 'vorlen-test-page-'));
  const testPage = {
    name: 'test-page',
    transformIndexHtml: {
      order: 'pre' as const,
      handler: (html: string) => html.replace('/user/main.tsx', `../e2e/${page}`),
    },
  };
  await build({ configFile, logLevel: 'error', plugins: [testPage], build: { outDir } });
  const server = await preview({
    configFile,
    build: { outDir },
    preview: { host: '127.0.0.1', port: 0, proxy: services ? { '/services': { target: services, ws: true } } : {} },
  });
  return {
    address: server.resolvedUrls?.local[0] ?? '',
    async close() {
      await server.close();
      rmSync(outDir, { recursive: true });
    },
  };
}

/** Serves one page to all tests of a file, which then run one after the other. */
export function serveTestPageForFile(page: string, { besideServices = false } = {}): { readonly address: string } {
  test.describe.configure({ mode: 'default' });
  let server: Awaited<ReturnType<typeof serveTestPage>>;
  test.beforeAll(async ({ baseURL }) => {
    server = await serveTestPage(page, besideServices ? baseURL : undefined);
  });
  test.afterAll(() => server.close());
  return {
    get address() {
      return server.address;
    },
  };
}
