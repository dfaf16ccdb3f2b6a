import { FirestoreService } from '../../data/FirestoreService.ts';

/** Returns the URL of the picture that advertisements without pictures show. */
export function getDefaultImageUrl(): Promise<string | undefined> {
  return FirestoreService.instance.getDocumentSnapshot({
    path: 'app_links/campaign_default_image',
    builder: (map) => (typeof map?.url === 'string' ? map.url : undefined),
  });
}
