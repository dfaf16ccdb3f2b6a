import { FirestoreService } from '../../data/FirestoreService.ts';

/** What stands for an advertisement without pictures. */
export function getDefaultImageUrl(): Promise<string | undefined> {
  return FirestoreService.instance.getDocumentSnapshot({
    path: 'app_links/campaign_default_image',
    builder: (map) => (typeof map?.url === 'string' ? map.url : undefined),
  });
}
