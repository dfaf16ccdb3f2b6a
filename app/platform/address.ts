// Addresses of the services. The services run on the app's own origin, except in tests.

let servicesOrigin = globalThis.location?.origin ?? '';

export function setServicesAddress(origin: string): void {
  servicesOrigin = origin;
}

/** Makes a service path such as "/services/files/…" absolute. Returns absolute addresses unchanged. */
export function serviceAddress(path: string): string {
  return path.startsWith('/') ? servicesOrigin + path : path;
}

export function socketAddress(path: string): string {
  return serviceAddress(path).replace(/^http/, 'ws');
}

/** Returns undefined if the text is not a valid URL. */
export function readUrl(text: string, base?: string): URL | undefined {
  try {
    return new URL(text, base);
  } catch {
    return undefined;
  }
}
