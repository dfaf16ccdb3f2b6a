import { NONCE, secureHeaders } from 'hono/secure-headers';

/** Of a page with a script of its own. No other runs in it, and `frameAncestors` says where it opens in a frame. */
export const headersOfPage = (frameAncestors: "'self'" | "'none'") =>
  secureHeaders({
    contentSecurityPolicy: {
      defaultSrc: ["'self'"],
      scriptSrc: [NONCE],
      styleSrc: ["'self'", "'unsafe-inline'"],
      formAction: ["'self'"],
      frameAncestors: [frameAncestors],
      baseUri: ["'none'"],
    },
    strictTransportSecurity: false,
  });
