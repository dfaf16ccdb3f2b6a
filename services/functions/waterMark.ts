import { storagePrefix } from '#wire/files.ts';
import { tokenOf } from '../identity/identity.ts';
import type { Services } from '../Services.ts';

/**
 * Answers the app's request for a watermark on an uploaded video. These local services add no watermark: the empty
 * result tells the app to keep the original video.
 */
export function addWaterMarkRoute(services: Services): void {
  services.http.post('/services/functions/water_mark/', async (context) => {
    // If the token is invalid, send the 404 below instead of throwing. The app accepts any response with a `result`, but
    // a thrown error would make its upload fail.
    const { uid } = await services.identity.callerOf(tokenOf(context)).catch(() => ({ uid: undefined }));
    const requestedPath = context.req.query('path') ?? '';
    const path = requestedPath.startsWith(storagePrefix) ? requestedPath.slice(storagePrefix.length) : '';
    const isOwn = uid !== undefined && path.split('/')[1] === uid;
    return context.json({ result: '' }, isOwn && (await services.files.exists(path)) ? 200 : 404);
  });
}
