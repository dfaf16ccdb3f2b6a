// In-memory cache that screens and repositories share. It is lost when the app is closed.

import type { GeoPoint } from '#wire/values.ts';
import type { Region } from '../models/Region.ts';

type CachedValues = {
  pagination_hits_per_page: number;
  prevUserLocationCenter: GeoPoint;
  regions: Region[];
};

export class AppCache {
  static readonly instance = new AppCache();

  private readonly objects = new Map<string, unknown>();

  /** Keeps the object itself, not a copy, so it must not be modified afterwards. */
  cacheObject<Key extends keyof CachedValues>(key: Key, value: CachedValues[Key] | undefined): void {
    this.objects.set(key, value);
  }

  getCachedObjects<Key extends keyof CachedValues>(key: Key): CachedValues[Key] | undefined {
    return this.objects.get(key) as CachedValues[Key] | undefined;
  }
}
