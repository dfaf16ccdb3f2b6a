import { ServiceError } from '#wire/documents.ts';
import { tokenOf } from '../identity/identity.ts';
import { notify } from '../notify.ts';
import type { Services } from '../Services.ts';

/** Sends the caller a notification. The app chooses its text and passes all arguments in the query string. */
export function addSendNotificationRoute(services: Services): void {
  services.http.post('/services/functions/sendNotification', async (context) => {
    const { uid } = await services.identity.callerOf(tokenOf(context));
    const { user_id, client_id, title, body, action } = context.req.query();
    if (!uid || user_id !== uid || client_id !== uid)
      throw new ServiceError('refused', 'You can only send notifications to yourself.');
    if (!title) throw new ServiceError('invalid', '"title" is missing.');
    await notify(services, uid, { title, body, action: action || undefined });
    return context.json({});
  });
}
