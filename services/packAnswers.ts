import { gzipSync } from 'node:zlib';
import type { MiddlewareHandler } from 'hono';

/**
 * In bytes. Smaller answers are not worth compressing. Larger ones would block other requests, so they are left to the
 * streaming compression that files use.
 */
const worthIt = { least: 1000, most: 200_000 };

/**
 * Compresses JSON answers in one step. They are short, so this takes a fraction of the time that a stream would need.
 */
export const packAnswers: MiddlewareHandler = async (context, next) => {
  await next();
  const { headers: given, status } = context.res;
  if (!given.get('Content-Type')?.startsWith('application/json')) return;
  const answer = Buffer.from(await context.res.arrayBuffer());
  const isWorthIt = answer.length >= worthIt.least && answer.length <= worthIt.most;
  const isPacked = isWorthIt && context.req.header('Accept-Encoding')?.includes('gzip');
  const body = isPacked ? gzipSync(answer) : answer;
  const headers = new Headers(given);
  headers.set('Content-Length', `${body.length}`);
  headers.set('Vary', 'Accept-Encoding');
  if (isPacked) headers.set('Content-Encoding', 'gzip');
  // Without this line, the headers of the first response would be added to the new one again.
  context.res = undefined;
  context.res = new Response(body, { status, headers });
};
