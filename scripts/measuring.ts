// What the measurements of the services share. The services run in a process of their own.

import { fork } from 'node:child_process';
import { once } from 'node:events';
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { WebSocket } from 'ws';
import { setServicesAddress, socketAddress } from '#platform/address.ts';
import { socketPath } from '#wire/live.ts';

export const times = 200;

export async function timeOf(work: Promise<unknown>): Promise<number> {
  const start = performance.now();
  await work;
  return performance.now() - start;
}

export const ms = (time: number) => `${time.toFixed(2)} ms`;
export const middle = (values: number[]) => values.sort((a, b) => a - b)[values.length >> 1] as number;

/** The median time of something that is done again and again, in milliseconds. */
export async function median(work: () => Promise<unknown>, often = times): Promise<number> {
  const taken: number[] = [];
  for (let time = 0; time < often; time++) taken.push(await timeOf(work()));
  return middle(taken);
}

/** Runs the file again with "serve", on an empty data folder, and measures with what that one sends. */
export async function withServices<Sent extends { address: string }>(
  file: string,
  measure: (sent: Sent) => Promise<void>,
): Promise<never> {
  const folder = await mkdtemp(join(tmpdir(), 'vorlen-bench-'));
  const services = fork(file, ['serve'], { env: { ...process.env, PORT: '0', DATA_DIR: folder, SEEDS: 'off' } });
  const [sent] = await once(services, 'message');
  globalThis.WebSocket ??= WebSocket as unknown as typeof globalThis.WebSocket;
  setServicesAddress(sent.address);
  await measure(sent);
  services.kill('SIGTERM');
  await once(services, 'exit');
  await rm(folder, { recursive: true, force: true });
  process.exit();
}

/** The median time of an empty message to the services and back. */
export async function bareRoundTrip(): Promise<number> {
  const socket = new WebSocket(socketAddress(socketPath));
  await once(socket, 'open');
  const time = await median(async () => {
    socket.send('');
    await once(socket, 'message');
  });
  socket.terminate();
  return time;
}
