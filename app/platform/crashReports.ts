// Reports errors in the app to the services, without personal data. The same error is reported only once until the page
// is reloaded, and the number of reports is limited.

import type { CrashReport } from '#wire/crashes.ts';
import { hasErrorCode, isExplained } from '#wire/documents.ts';
import { serviceAddress } from './address.ts';

const maxReportsPerPageLoad = 20;
/** Name of the file that contains this code. It includes a hash of its content and so identifies the build. */
const build = import.meta.url.split('/').pop() ?? '';

export class CrashReports {
  private readonly sentReports = new Set<string>();

  report(error: unknown): void {
    // Ignore a lost connection, because the report could not be sent either. Also ignore errors that the app explains
    // to the user: they are not faults of the app.
    if (hasErrorCode(error, 'offline') || isExplained(error)) return;
    const { message, stack = '' } = error instanceof Error ? error : new Error(String(error));
    const body = JSON.stringify({
      message: withoutPersonalData(message),
      stack: withoutPersonalData(stack).slice(0, 6000),
      build,
      page: globalThis.location?.pathname ?? '',
    } satisfies CrashReport);
    if (this.sentReports.has(body) || this.sentReports.size >= maxReportsPerPageLoad) return;
    this.sentReports.add(body);
    const headers = { 'Content-Type': 'application/json' };
    fetch(serviceAddress('/services/crashes'), { method: 'POST', body, headers, keepalive: true }).catch(() => {});
  }
}

const crashReports = new CrashReports();

export function reportCrash(error: unknown): void {
  crashReports.report(error);
}

/** From now on, reports all errors that the app's code does not catch. */
export function reportUncaughtErrors(): void {
  // Ignore events without an `error` object. The browser itself raises them, and they contain nothing useful.
  addEventListener('error', ({ error }) => error && reportCrash(error));
  addEventListener('unhandledrejection', ({ reason }) => reportCrash(reason));
}

/** Removes e-mail addresses, phone numbers, and query strings, which can contain tokens. */
export function withoutPersonalData(text: string): string {
  return text
    .replace(/(\/[^\s?#]*)[?#][^\s:)'"]*/g, '$1')
    .replace(/[\w.+-]+@[\w-]+(\.[\w-]+)+/g, '…')
    .replace(/\+?\p{Nd}[\p{Nd} -]{7,}\p{Nd}/gu, '…');
}
