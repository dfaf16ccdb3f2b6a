import { FirestoreService } from '../../data/FirestoreService.ts';

/** Returns the URL of the picture for advertisements without one. */
export function getDefaultImageUrl(): Promise<string | undefined> {
  return FirestoreService.instance.getDocumentSnapshot({
    path: 'app_links/campaign_default_image',
    builder: (map) => (typeof map?.url === 'string' ? map.url : undefined),
  });
}
