import { type ChildProcess, spawn } from 'node:child_process';
import { once } from 'node:events';
import type { AddressInfo } from 'node:net';
import { createServer } from 'node:net';
import { expect } from '@playwright/test';

/**
 * Runs the app in the WebKit browser given by `scripts/with-webkit.sh`, which Playwright cannot control. It is not a
 * phone: taps are mouse clicks, and there is no on-screen keyboard.
 */
export class WebKitPage {
  private session = '';

  private constructor(
    private readonly driver: ChildProcess,
    private readonly address: string,
  ) {}

  static async open(): Promise<WebKitPage> {
    const port = await freePort();
    const driver = spawn(process.env.WEBKIT_DRIVER ?? '', [`--port=${port}`], { stdio: 'ignore' });
    const page = new WebKitPage(driver, `http://127.0.0.1:${port}/session`);
    await expect(async () => {
      const { sessionId } = await page.send<{ sessionId: string }>('POST', '', { capabilities: {} });
      page.session = `/${sessionId}`;
    }).toPass();
    await page.send('POST', '/window/rect', { width: 430, height: 900 });
    return page;
  }

  async close(): Promise<void> {
    await this.send('DELETE', '').finally(() => this.driver.kill());
  }

  async goTo(url: string): Promise<void> {
    await this.send('POST', '/url', { url });
  }

  /** Uses the browser's back button, which skips history entries that were added without a user gesture. */
  async goBack(): Promise<void> {
    await this.send('POST', '/back', {});
  }

  /** Runs a function in the page. It can only use its arguments. */
  run<Args extends unknown[], Result>(script: (...args: Args) => Result, ...args: Args): Promise<Result> {
    return this.send('POST', '/execute/sync', { script: `return (${script})(...arguments)`, args });
  }

  /** Waits until the element is not covered and no longer moves, and taps it. */
  async tap(selector: string, name = /(?:)/): Promise<void> {
    let center: number[] | null = null;
    await expect
      .poll(
        async () => {
          const before = `${center}`;
          center = await this.run(centerOf, selector, name.source);
          return center !== null && `${center}` === before;
        },
        { message: `${selector} ${name}` },
      )
      .toBe(true);
    const [x, y] = center ?? [];
    const press = [
      { type: 'pointerMove', x, y },
      { type: 'pointerDown', button: 0 },
      { type: 'pointerUp', button: 0 },
    ];
    await this.send('POST', '/actions', { actions: [{ type: 'pointer', id: 'finger', actions: press }] });
  }

  /** Types into the focused element. */
  async type(text: string): Promise<void> {
    const actions = [...text].flatMap((value) => ['keyDown', 'keyUp'].map((type) => ({ type, value })));
    await this.send('POST', '/actions', { actions: [{ type: 'key', id: 'keyboard', actions }] });
  }

  private async send<Value>(method: string, path: string, body?: object): Promise<Value> {
    const response = await fetch(this.address + this.session + path, { method, body: body && JSON.stringify(body) });
    const { value } = await response.json();
    if (!response.ok) throw new Error(`${value.error}: ${value.message}`);
    return value;
  }
}

/** Returns the center of the first element with this name on the top screen, or null if the element is covered. */
function centerOf(selector: string, name: string): number[] | null {
  const element = [...document.querySelectorAll<HTMLElement>(`main > section:not([inert]) :is(${selector})`)].find(
    ({ ariaLabel, textContent }) => new RegExp(name).test((ariaLabel ?? textContent).trim()),
  );
  element?.scrollIntoView({ block: 'nearest' });
  const { x = 0, y = 0, width = 0, height = 0 } = element?.getBoundingClientRect() ?? {};
  const center = [x + width / 2, y + height / 2].map(Math.round) as [number, number];
  return element?.contains(document.elementFromPoint(...center)) ? center : null;
}

async function freePort(): Promise<number> {
  const server = createServer().listen(0, '127.0.0.1');
  await once(server, 'listening');
  const { port } = server.address() as AddressInfo;
  server.close();
  return port;
}
