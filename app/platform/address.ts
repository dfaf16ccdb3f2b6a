// Addresses. The hosted services answer on the app's own origin, unless a test or a deployment says otherwise.

let address = globalThis.location?.origin ?? '';

export function setServicesAddress(origin: string): void {
  address = origin;
}

/** The whole address of something that the services answer, such as "/services/files/…". What lies elsewhere has one. */
export function serviceAddress(path: string): string {
  return path.startsWith('/') ? address + path : path;
}

export function socketAddress(path: string): string {
  return serviceAddress(path).replace(/^http/, 'ws');
}

/** An address taken apart; absent when the text is none. */
export function readUrl(text: string, base?: string): URL | undefined {
  try {
    return new URL(text, base);
  } catch {
    return undefined;
  }
}
