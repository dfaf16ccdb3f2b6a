// Texts that the services can change without a new build of the app. The latest values are stored on the device.

import { ask } from './http.ts';
import { preferences } from './preferences.ts';

export class RemoteConfig {
  private fetching: Promise<void> | undefined;

  constructor(private readonly kept = preferences) {}

  /**
   * Does nothing if the stored values are younger than `olderThanSeconds`. If the request fails, they are kept. Calls
   * during a running request wait for its result.
   */
  async fetch({ olderThanSeconds, patience }: { olderThanSeconds: number; patience?: number }): Promise<void> {
    const last = this.kept.get('remote_values');
    if (!this.fetching && last && Math.abs(Date.now() - last.fetchedAt) < olderThanSeconds * 1000) return;
    this.fetching ??= this.load(patience).finally(() => {
      this.fetching = undefined;
    });
    await this.fetching;
  }

  text(key: string): string | undefined {
    return this.kept.get('remote_values')?.values[key];
  }

  /** Absent if the value is missing or not a number. */
  number(key: string): number | undefined {
    const text = this.text(key)?.trim();
    const number = Number(text);
    return text && Number.isFinite(number) ? number : undefined;
  }

  private async load(patience?: number): Promise<void> {
    const values = (await ask('/services/config', { method: 'GET', patience })) as Record<string, string>;
    this.kept.set('remote_values', { fetchedAt: Date.now(), values });
  }
}

export const remoteConfig = new RemoteConfig();
