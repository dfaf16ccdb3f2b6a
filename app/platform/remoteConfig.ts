// Settings that the services can change without a new build of the app, such as limits and phone numbers. The latest
// values are stored on the device.

import { fetchJson } from './http.ts';
import { preferences } from './preferences.ts';

export class RemoteConfig {
  private pendingFetch: Promise<void> | undefined;

  constructor(private readonly storage = preferences) {}

  /**
   * Loads the current values if the stored ones are older than `olderThanSeconds`. If the request fails, the stored
   * values are kept. Simultaneous calls share one request.
   */
  async fetch({ olderThanSeconds, timeoutMs }: { olderThanSeconds: number; timeoutMs?: number }): Promise<void> {
    const stored = this.storage.get('remote_values');
    if (!this.pendingFetch && stored && Math.abs(Date.now() - stored.fetchedAt) < olderThanSeconds * 1000) return;
    this.pendingFetch ??= this.load(timeoutMs).finally(() => {
      this.pendingFetch = undefined;
    });
    await this.pendingFetch;
  }

  text(key: string): string | undefined {
    return this.storage.get('remote_values')?.values[key];
  }

  /** Returns undefined if the value is missing or not a number. */
  number(key: string): number | undefined {
    const text = this.text(key)?.trim();
    const number = Number(text);
    return text && Number.isFinite(number) ? number : undefined;
  }

  private async load(timeoutMs?: number): Promise<void> {
    const values = (await fetchJson('/services/config', { method: 'GET', timeoutMs })) as Record<string, string>;
    this.storage.set('remote_values', { fetchedAt: Date.now(), values });
  }
}

export const remoteConfig = new RemoteConfig();
