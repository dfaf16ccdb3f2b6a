import { storagePrefix } from '#wire/files.ts';
import { tokenOf } from '../identity/identity.ts';
import type { Services } from '../Services.ts';

/**
 * Takes the place of the hosted service that adds the platform's watermark to an uploaded video and returns the address
 * of the new video. The result here is empty, which tells the app to keep the original video.
 */
export function addWaterMarkRoute(services: Services): void {
  services.http.post('/services/functions/water_mark/', async (context) => {
    // Treat a caller with an invalid token as a guest. If this threw an error, the app's upload would fail.
    const { uid } = await services.identity.callerOf(tokenOf(context)).catch(() => ({ uid: undefined }));
    const requestedPath = context.req.query('path') ?? '';
    const path = requestedPath.startsWith(storagePrefix) ? requestedPath.slice(storagePrefix.length) : '';
    const isOwn = uid !== undefined && path.split('/')[1] === uid;
    return context.json({ result: '' }, isOwn && (await services.files.exists(path)) ? 200 : 404);
  });
}
