// The HTTP server shared by the app and the services: routes, WebSockets, and errors in the form that the app expects.

import { createServer, type IncomingMessage, type Server } from 'node:http';
import { type AddressInfo, isIPv6 } from 'node:net';
import { getRequestListener, type HttpBindings } from '@hono/node-server';
import { type Context, Hono } from 'hono';
import { bodyLimit } from 'hono/body-limit';
import { compress } from 'hono/compress';
import { WebSocketServer } from 'ws';
import { ServiceError } from '#wire/documents.ts';
import { errorCodes } from '#wire/errorCodes.ts';
import { maxMessageLength } from '#wire/live.ts';
import { compressJson } from './compressJson.ts';
import { errorForApp } from './errorForApp.ts';
import type { OnConnected } from './Services.ts';
import { StartError } from './StartError.ts';
import type { Settings } from './settings.ts';

/** Chunk size for compressing WebSocket messages, in bytes. Large chunks compress long messages in fewer steps. */
const compressionChunkSize = 128 * 1024;

/** Limits the size of request bodies, for routes that load the whole body into memory. */
export function limitBody(bytes: number) {
  const onError = () => {
    throw new ServiceError('too-large', 'This request is too large.');
  };
  return bodyLimit({ maxSize: bytes, onError });
}

/**
 * Returns the sender for rate limits: an IPv4 address, or the /64 network of an IPv6 address, which usually belongs to
 * one household. Undefined for this machine, and for requests from a proxy that does not name the sender.
 */
export function senderOf({ socket, headers }: IncomingMessage, { publicAddress }: Settings): string | undefined {
  const forwarded = headers['x-forwarded-for']?.toString();
  const source = publicAddress ? forwarded?.split(',').at(-1) : socket.remoteAddress;
  const address = source?.trim().replace(/^\[|\](:\d+)?$/g, '') ?? '';
  const [ipv4] = /\d+\.\d+\.\d+\.\d+/.exec(address) ?? [];
  if (ipv4) return ipv4.startsWith('127.') ? undefined : ipv4;
  if (!isIPv6(address) || address === '::1') return undefined;
  const [start = '', end] = address.toLowerCase().split('::');
  const groups = start.split(':');
  if (end !== undefined) groups.push(...Array(8 - groups.length - end.split(':').length).fill('0'), ...end.split(':'));
  return groups.slice(0, 4).join(':');
}

/**
 * Returns the /48 network of an IPv6 sender, or the unchanged address of an IPv4 sender. Used for limits, because
 * a customer with a whole /48 network can switch between its /64 networks.
 */
export const customerNetworkOf = (sender: string) => sender.split(':').slice(0, 3).join(':');

/**
 * Returns the queue in which a guest's requests wait, so that they do not delay other users. Guests on the same network
 * share a queue. If the network is unknown, each connection has its own.
 */
export function guestLaneOf(request: IncomingMessage, settings: Settings): string {
  const { remoteAddress, remotePort } = request.socket;
  const sender = senderOf(request, settings);
  return sender ? customerNetworkOf(sender) : `${remoteAddress} ${remotePort}`;
}

export const requestOf = (context: Context) => (context.env as HttpBindings).incoming;

export async function openHttp(settings: Settings) {
  const http = createRouter();
  const sockets = createSocketServer();

  // The server starts before the services, because they need its address. Early requests wait until the services are
  // ready.
  let markReady = () => {};
  const ready = new Promise<void>((resolve) => {
    markReady = resolve;
  });

  const handleRequest = getRequestListener(http.fetch, { overrideGlobalObjects: false });
  const server = createServer(async (request, response) => {
    await ready;
    await handleRequest(request, response);
  });

  // Keeps idle connections open for longer than the default of Node.js, because opening a new one is expensive on slow
  // networks.
  server.keepAliveTimeout = 60_000;

  const socketHandlers = new Map<string, OnConnected>();
  server.on('upgrade', async (request, connection, head) => {
    connection.on('error', () => connection.destroy());
    await ready;
    const onConnected = socketHandlers.get(request.url?.split('?')[0] ?? '');
    if (onConnected)
      sockets.handleUpgrade(request, connection, head, (socket) => onConnected(socket, guestLaneOf(request, settings)));
    else connection.end('HTTP/1.1 404 Not Found\r\n\r\n');
  });

  await listen(server, settings);
  return {
    http,
    address: settings.publicAddress ?? addressOf(server),
    onSocket: (path: string, onConnected: OnConnected) => void socketHandlers.set(path, onConnected),
    markReady,
    async close() {
      const closed = new Promise((resolve) => server.close(resolve));
      const closeSockets = () => sockets.clients.forEach((socket) => void socket.terminate());
      closeSockets();
      // Give requests in progress two seconds to finish.
      const forceClose = setTimeout(() => {
        server.closeAllConnections();
        closeSockets();
      }, 2000);
      await closed;
      clearTimeout(forceClose);
    },
  };
}

/** Creates the router for all services. Errors are sent in the form that the app expects. */
function createRouter(): Hono {
  const http = new Hono();
  http.use(compress());
  http.use(compressJson);
  http.use(async (context, next) => {
    await next();
    context.header('X-Content-Type-Options', 'nosniff');
  });
  http.notFound((context) =>
    context.json({ code: 'missing', message: `There is nothing at ${context.req.path}.` }, 404),
  );
  http.onError((error, context) => {
    const sent = errorForApp(error, `${context.req.method} ${context.req.path}`);
    // The rest of a body that is too large is not read, so the connection cannot be used again.
    if (sent.code === 'too-large') context.header('Connection', 'close');
    return context.json(sent.toJSON(), errorCodes[sent.code].status);
  });
  return http;
}

function createSocketServer(): WebSocketServer {
  return new WebSocketServer({
    noServer: true,
    // A UTF-16 code unit takes up to three bytes in UTF-8.
    maxPayload: 3 * maxMessageLength,
    perMessageDeflate: {
      threshold: 1000,
      // Compress each message on its own. Keeping the compression context for the next one takes much memory.
      serverNoContextTakeover: true,
      clientNoContextTakeover: true,
      // Maximum number of messages compressed at the same time. With the default of 10, long messages delay others.
      concurrencyLimit: 100,
      zlibDeflateOptions: { level: 1, chunkSize: compressionChunkSize },
      zlibInflateOptions: { chunkSize: compressionChunkSize },
    },
  });
}

function listen(server: Server, { port, host }: Settings): Promise<void> {
  return new Promise((resolve, reject) => {
    server.once('error', (error: NodeJS.ErrnoException) => {
      const reason =
        error.code === 'EADDRINUSE'
          ? `Port ${port} is already in use. Stop the program that uses it, or set PORT to another port.`
          : `Cannot listen on ${host}, port ${port} (${error.code}). Set HOST to an address of this machine, and PORT to a port that you may use.`;
      reject(new StartError(reason));
    });
    server.listen(port, host, resolve);
  });
}

function addressOf(server: Server): string {
  const { address, family, port } = server.address() as AddressInfo;
  if (address === '0.0.0.0' || address === '::') return `http://localhost:${port}`;
  return `http://${family === 'IPv6' ? `[${address}]` : address}:${port}`;
}
