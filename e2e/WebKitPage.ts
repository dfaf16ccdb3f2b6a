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
      const { sessionId } = await page.say<{ sessionId: string }>('POST', '', { capabilities: {} });
      page.session = `/${sessionId}`;
    }).toPass();
    await page.say('POST', '/window/rect', { width: 430, height: 900 });
    return page;
  }

  async close(): Promise<void> {
    await this.say('DELETE', '').finally(() => this.driver.kill());
  }

  async goTo(url: string): Promise<void> {
    await this.say('POST', '/url', { url });
  }

  /** Uses the browser's back button, which skips history entries that were added without a user gesture. */
  async goBack(): Promise<void> {
    await this.say('POST', '/back', {});
  }

  /** Runs a function in the page. It can only use its arguments. */
  run<Given extends unknown[], Result>(work: (...given: Given) => Result, ...args: Given): Promise<Result> {
    return this.say('POST', '/execute/sync', { script: `return (${work})(...arguments)`, args });
  }

  /** Waits until the element is not covered and no longer moves, and taps it. */
  async tap(selector: string, name = /(?:)/): Promise<void> {
    let place: number[] | null = null;
    await expect
      .poll(
        async () => {
          const before = `${place}`;
          place = await this.run(middleOf, selector, name.source);
          return place !== null && `${place}` === before;
        },
        { message: `${selector} ${name}` },
      )
      .toBe(true);
    const [x, y] = place ?? [];
    const press = [
      { type: 'pointerMove', x, y },
      { type: 'pointerDown', button: 0 },
      { type: 'pointerUp', button: 0 },
    ];
    await this.say('POST', '/actions', { actions: [{ type: 'pointer', id: 'finger', actions: press }] });
  }

  /** Types into the focused element. */
  async type(text: string): Promise<void> {
    const actions = [...text].flatMap((value) => ['keyDown', 'keyUp'].map((type) => ({ type, value })));
    await this.say('POST', '/actions', { actions: [{ type: 'key', id: 'keyboard', actions }] });
  }

  private async say<Answer>(method: string, path: string, body?: object): Promise<Answer> {
    const answer = await fetch(this.address + this.session + path, { method, body: body && JSON.stringify(body) });
    const { value } = await answer.json();
    if (!answer.ok) throw new Error(`${value.error}: ${value.message}`);
    return value;
  }
}

/** Returns the center of the first element with this name on the top screen, or null if the element is covered. */
function middleOf(selector: string, name: string): number[] | null {
  const found = [...document.querySelectorAll<HTMLElement>(`main > section:not([inert]) :is(${selector})`)].find(
    (element) => new RegExp(name).test((element.ariaLabel ?? element.textContent).trim()),
  );
  found?.scrollIntoView({ block: 'nearest' });
  const { x = 0, y = 0, width = 0, height = 0 } = found?.getBoundingClientRect() ?? {};
  const middle = [x + width / 2, y + height / 2].map(Math.round) as [number, number];
  return found?.contains(document.elementFromPoint(...middle)) ? middle : null;
}

async function freePort(): Promise<number> {
  const server = createServer().listen(0, '127.0.0.1');
  await once(server, 'listening');
  const { port } = server.address() as AddressInfo;
  server.close();
  return port;
}
