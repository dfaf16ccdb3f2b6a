import { gzipSync } from 'node:zlib';
import type { MiddlewareHandler } from 'hono';

/** In bytes. Less is not worth it, and more would keep others waiting: that is left to the stream that packs files. */
const worthIt = { least: 1000, most: 200_000 };

/** What the services answer is short, and packed at once in a fraction of the time that a stream takes to begin. */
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
  // Set in the place of the first answer, this one would get its headers a second time.
  context.res = undefined;
  context.res = new Response(body, { status, headers });
};
