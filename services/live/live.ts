// The WebSocket between an open app and the services. Each service handles its own topics.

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
