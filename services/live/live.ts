// The WebSocket between an open app and the services. Each service handles its own topics.
//
// No caller can hold up the others. These limits apply to each request, in this order:
// - `Sessions` limits how much a caller sends, and how much data waits in memory until the apps have read it.
// - `Session` limits the subscriptions of a connection, and how many queries it runs at once.
// - `createDocumentsTopic` limits how many reads and writes a caller runs at once, over all connections.
// - `services.queryQueue` decides whose query or search runs next.

import { socketPath } from '#wire/live.ts';
import type { LiveTopic, StartService } from '../Services.ts';
import { Session } from './Session.ts';
import { Sessions } from './Sessions.ts';

export const startLive: StartService = async (services) => {
  const topics = new Map<string, LiveTopic>();
  const sessions = new Sessions();
  services.onSocket(socketPath, (socket, guestLane) => new Session(socket, { guestLane, services, topics, sessions }));
  return { live: { addTopic: (name, handlers) => void topics.set(name, handlers) } };
};
