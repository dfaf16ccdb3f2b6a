// Simulates the browser during the national sign-on: a window opens beside the app, and an event is fired when the user
// returns.

import { vi } from 'vitest';

type Site = { address?: string; closed: boolean };

export class SignOnWindow {
  /** The window that was opened last. */
  site: Site = { closed: false };
  /** Replaces the app's `document`. */
  readonly page = Object.assign(new EventTarget(), { hidden: false, querySelector: () => null });

  constructor() {
    vi.stubGlobal('document', this.page);
    vi.stubGlobal('window', { open: () => this.open() });
  }

  /** Signs on as one of the people that the page offers. An unknown name cancels the sign-on. */
  async pick(person: string): Promise<number> {
    const address = await vi.waitUntil(() => this.site.address);
    return (await fetch(address, { method: 'POST', body: new URLSearchParams({ person }) })).status;
  }

  returnToApp(): boolean {
    return this.page.dispatchEvent(new Event('visibilitychange'));
  }

  private open() {
    const site: Site = { closed: false };
    this.site = site;
    return {
      document: { createElement: () => ({}), head: { append() {} }, body: { style: {} } },
      location: { replace: (address: string) => Object.assign(site, { address }) },
      close: () => Object.assign(site, { closed: true }),
    };
  }
}
