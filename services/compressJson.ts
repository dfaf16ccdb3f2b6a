import { gzipSync } from 'node:zlib';
import type { MiddlewareHandler } from 'hono';

/**
 * Sizes of the answers that are compressed in one step. Smaller answers are not worth compressing. Larger ones would
 * block other requests, so they are left to the streaming compression that files use.
 */
const compressibleBytes = { min: 1000, max: 200_000 };

/** Compresses JSON answers in one step, which takes a fraction of the time that a stream would need. */
export const compressJson: MiddlewareHandler = async (context, next) => {
  await next();
  const { headers: originalHeaders, status } = context.res;
  if (!originalHeaders.get('Content-Type')?.startsWith('application/json')) return;
  const answer = Buffer.from(await context.res.arrayBuffer());
  const isCompressible = answer.length >= compressibleBytes.min && answer.length <= compressibleBytes.max;
  const isCompressed = isCompressible && context.req.header('Accept-Encoding')?.includes('gzip');
  const body = isCompressed ? gzipSync(answer) : answer;
  const headers = new Headers(originalHeaders);
  headers.set('Content-Length', `${body.length}`);
  headers.set('Vary', 'Accept-Encoding');
  if (isCompressed) headers.set('Content-Encoding', 'gzip');
  // Without this line, Hono would overwrite the new headers with those of the first response.
  context.res = undefined;
  context.res = new Response(body, { status, headers });
};
