// Tells the services what went wrong in the app: each error once, a few in one visit, and nothing personal.

import type { CrashReport } from '#wire/crashes.ts';
import { failedAs } from '#wire/documents.ts';
import { serviceAddress } from './address.ts';

const mostInOneVisit = 20;
/** The file that this code was built into is named after its content, and so after the build. */
const build = import.meta.url.split('/').pop() ?? '';

/** What one visit reports. */
export class CrashReports {
  private readonly sent = new Set<string>();

  report(error: unknown): void {
    // A lost network is no fault of the app, and no report would get through.
    if (failedAs(error, 'offline')) return;
    const { message, stack = '' } = error instanceof Error ? error : new Error(String(error));
    const body = JSON.stringify({
      message: withoutPersonalData(message),
      stack: withoutPersonalData(stack).slice(0, 6000),
      build,
      page: globalThis.location?.pathname ?? '',
    } satisfies CrashReport);
    if (this.sent.has(body) || this.sent.size >= mostInOneVisit) return;
    this.sent.add(body);
    const headers = { 'Content-Type': 'application/json' };
    fetch(serviceAddress('/services/crashes'), { method: 'POST', body, headers, keepalive: true }).catch(() => {});
  }
}

const crashReports = new CrashReports();

export function reportCrash(error: unknown): void {
  crashReports.report(error);
}

/** From here on, what no code of the app has caught is reported by itself. */
export function reportUncaughtErrors(): void {
  // The browser's own complaints come without an error, and say nothing that helps.
  addEventListener('error', ({ error }) => error && reportCrash(error));
  addEventListener('unhandledrejection', ({ reason }) => reportCrash(reason));
}

/** Queries can hold tokens, messages can hold e-mail addresses and phone numbers. */
function withoutPersonalData(text: string): string {
  return text
    .replace(/(\/[^\s?#]*)[?#][^\s:)'"]*/g, '$1')
    .replace(/[\w.+-]+@[\w-]+(\.[\w-]+)+/g, '…')
    .replace(/\+?\p{Nd}[\p{Nd} -]{7,}\p{Nd}/gu, '…');
}
