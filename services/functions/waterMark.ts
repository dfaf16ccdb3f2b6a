import { storagePrefix } from '#wire/files.ts';
import { tokenOf } from '../identity/identity.ts';
import type { Services } from '../Services.ts';

/**
 * Where a hosted service would put the platform's mark on an uploaded video and answer the address of the new one. Here
 * the result is empty, which tells the app to keep the video as it is.
 */
export function answerWaterMark(services: Services): void {
  services.http.post('/services/functions/water_mark/', async (context) => {
    // A video that was uploaded is kept, whatever becomes of its mark.
    const { uid } = await services.identity.callerOf(tokenOf(context)).catch(() => ({ uid: undefined }));
    const given = context.req.query('path') ?? '';
    const path = given.startsWith(storagePrefix) ? given.slice(storagePrefix.length) : '';
    const isOwn = uid !== undefined && path.split('/')[1] === uid;
    return context.json({ result: '' }, isOwn && (await services.files.exists(path)) ? 200 : 404);
  });
}
