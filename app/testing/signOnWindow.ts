// What a browser does for the national sign-on: it opens a window beside the app, and tells when the person is back.

import { vi } from 'vitest';

type Site = { address?: string; closed: boolean };

export class SignOnWindow {
  /** The window that was opened last. */
  site: Site = { closed: false };
  /** The app's own page. */
  readonly page = Object.assign(new EventTarget(), { hidden: false, querySelector: () => null });

  constructor() {
    vi.stubGlobal('document', this.page);
    vi.stubGlobal('window', { open: () => this.open() });
  }

  /** Signs on as one of the people that the page offers, or leaves it with a name that it does not know. */
  async pick(person: string): Promise<number> {
    const address = await vi.waitUntil(() => this.site.address);
    return (await fetch(address, { method: 'POST', body: new URLSearchParams({ person }) })).status;
  }

  comeBack(): boolean {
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
