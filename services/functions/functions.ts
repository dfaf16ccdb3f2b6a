// The functions that the app can call by name. Each file in this folder defines one function or a few related ones.

import type { Context } from 'hono';
import { ServiceError } from '#wire/documents.ts';
import type { Json } from '#wire/encoding.ts';
import { limitBody, requestOf, senderOf } from '../http.ts';
import { tokenOf } from '../identity/identity.ts';
import type { Services, StartService } from '../Services.ts';
import { addRemoveFollowerToUser } from './addRemoveFollowerToUser.ts';
import type { ArgumentTypes, Callable } from './Callable.ts';
import { calculateFund } from './calculateFund.ts';
import { meetingCloudTask } from './meetingCloudTask.ts';
import { numbers } from './numbers.ts';
import { seenListings } from './seenListings.ts';
import { addSendNotificationRoute } from './sendNotification.ts';
import { signIn } from './signIn.ts';
import { addWaterMarkRoute } from './waterMark.ts';

const allCallables: Callable[] = [
  ...signIn,
  ...numbers,
  addRemoveFollowerToUser,
  seenListings,
  meetingCloudTask,
  calculateFund,
];

export const startFunctions: StartService = async (services) => {
  addCallables(services, allCallables);
  addSendNotificationRoute(services);
  addWaterMarkRoute(services);
};

export function addCallables(services: Services, callables: Callable[]): void {
  const { http, identity } = services;
  for (const { region, name, requiresSignIn, parameters, run } of callables)
    http.post(`/services/functions/${region}/${name}`, limitBody(1_000_000), async (context) => {
      const { uid } = await identity.callerOf(tokenOf(context));
      if (requiresSignIn && !uid) throw new ServiceError('refused', `You need to be signed in to call "${name}".`);
      const args = await readArguments(context, parameters);
      return context.json(await run(services, { uid, args, sender: senderOf(requestOf(context), services.settings) }));
    });
}

const typeChecks: { [Kind in keyof ArgumentTypes]: (value: Json) => boolean } = {
  text: (value) => typeof value === 'string',
  id: (value) => typeof value === 'string' && /^[^/]+$/.test(value),
  number: (value) => typeof value === 'number',
  boolean: (value) => typeof value === 'boolean',
  any: () => true,
};

async function readArguments(context: Context, parameters: Callable['parameters']): Promise<{ [key: string]: Json }> {
  const args = Object(await context.req.json().catch(() => undefined));
  for (const [key, type] of Object.entries(parameters)) {
    if (type === 'any') continue;
    if (!Object.hasOwn(args, key) || args[key] === null) throw new ServiceError('invalid', `"${key}" is missing.`);
    if (!typeChecks[type](args[key])) throw new ServiceError('invalid', `"${key}" must be of type "${type}".`);
  }
  return args;
}
