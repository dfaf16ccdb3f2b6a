import { NONCE, secureHeaders } from 'hono/secure-headers';

/**
 * Security headers for a page with an inline script. No other scripts can run. `frameAncestors` says which sites may
 * show the page in an iframe.
 */
export const pageSecurityHeaders = (frameAncestors: "'self'" | "'none'") =>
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
