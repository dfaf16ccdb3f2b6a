// Shared code of the benchmarks. The services under test run in their own process.

import { fork } from 'node:child_process';
import { once } from 'node:events';
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { WebSocket } from 'ws';
import { setServicesAddress, socketAddress } from '#platform/address.ts';
import { socketPath } from '#wire/live.ts';

export const runs = 200;

export async function timeOf(work: Promise<unknown>): Promise<number> {
  const start = performance.now();
  await work;
  return performance.now() - start;
}

export const ms = (time: number) => `${time.toFixed(2)} ms`;
export const medianOf = (values: number[]) => values.sort((a, b) => a - b)[values.length >> 1] as number;

/** Returns the median duration of an operation in milliseconds, over `count` runs. */
export async function medianTime(work: () => Promise<unknown>, count = runs): Promise<number> {
  const durations: number[] = [];
  for (let time = 0; time < count; time++) durations.push(await timeOf(work()));
  return medianOf(durations);
}

/** Runs `file` with the argument "serve" and an empty data folder, and passes its first message to `measure`. */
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

/** Returns the median round-trip time of an empty message to the services, in milliseconds. */
export async function bareRoundTrip(): Promise<number> {
  const socket = new WebSocket(socketAddress(socketPath));
  await once(socket, 'open');
  const time = await medianTime(async () => {
    socket.send('');
    await once(socket, 'message');
  });
  socket.terminate();
  return time;
}
