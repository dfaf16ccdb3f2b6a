// The functions that the app can call by name. Each file in this folder defines one function or a few related ones.

import type { Context } from 'hono';
import { ServiceError } from '#wire/documents.ts';
import type { Json } from '#wire/encoding.ts';
import { limitBody, requestOf, senderOf } from '../http.ts';
import { tokenOf } from '../identity/identity.ts';
import type { Services, StartService } from '../Services.ts';
import { addRemoveFollowerToUser } from './addRemoveFollowerToUser.ts';
import type { Callable, Kinds } from './Callable.ts';
import { calculateFund } from './calculateFund.ts';
import { meetingCloudTask } from './meetingCloudTask.ts';
import { numbers } from './numbers.ts';
import { seenListings } from './seenListings.ts';
import { answerSendNotification } from './sendNotification.ts';
import { signIn } from './signIn.ts';
import { answerWaterMark } from './waterMark.ts';

const all: Callable[] = [...signIn, ...numbers, addRemoveFollowerToUser, seenListings, meetingCloudTask, calculateFund];

export const startFunctions: StartService = async (services) => {
  answerCalls(services, all);
  answerSendNotification(services);
  answerWaterMark(services);
};

export function answerCalls(services: Services, callables: Callable[]): void {
  const { http, identity } = services;
  for (const { region, name, signedIn, takes, run } of callables)
    http.post(`/services/functions/${region}/${name}`, limitBody(1_000_000), async (context) => {
      const { uid } = await identity.callerOf(tokenOf(context));
      if (signedIn && !uid) throw new ServiceError('refused', `Only somebody who is signed in can call "${name}".`);
      const given = await readGiven(context, takes);
      return context.json(await run(services, { uid, given, sender: senderOf(requestOf(context), services.settings) }));
    });
}

const isOfKind: { [Kind in keyof Kinds]: (value: Json) => boolean } = {
  text: (value) => typeof value === 'string',
  id: (value) => typeof value === 'string' && /^[^/]+$/.test(value),
  number: (value) => typeof value === 'number',
  truth: (value) => typeof value === 'boolean',
  any: () => true,
  anything: () => true,
};

async function readGiven(context: Context, takes: Callable['takes']): Promise<{ [key: string]: Json }> {
  const given = Object(await context.req.json().catch(() => undefined));
  for (const [key, kind] of Object.entries(takes)) {
    if (kind === 'anything') continue;
    if (!Object.hasOwn(given, key) || given[key] === null) throw new ServiceError('invalid', `"${key}" is missing.`);
    if (!isOfKind[kind](given[key])) throw new ServiceError('invalid', `"${key}" must be of the kind "${kind}".`);
  }
  return given;
}
