// The user who is signed in on this device, and the tokens that prove it. All tabs share the same sign-in.

import { failedAs } from '#wire/documents.ts';
import type { Renewed, SignIn } from '#wire/identity.ts';
import { ask } from './http.ts';
import { type Kept, preferences } from './preferences.ts';

type KeptSignIn = Kept['signed_in'];
type Listener = (isByOtherTab: boolean) => void;

export class Identity {
  private current: KeptSignIn | undefined;
  private renewing: { signIn: KeptSignIn; done: Promise<void> } | undefined;
  private readonly listeners = new Set<Listener>();

  constructor(private readonly kept = preferences) {
    this.current = kept.get('signed_in');
    kept.listen('signed_in', () => this.become(kept.get('signed_in'), true));
  }

  /** Absent for a guest. Available immediately, even right after the page has loaded. */
  get uid(): string | undefined {
    return this.current?.uid;
  }

  /** For a page that is closing and cannot wait for `token()`. May have expired. */
  get latestToken(): string | undefined {
    return this.current?.token;
  }

  /** Signs in with a custom token, which can be used once. */
  async signIn(customToken: string): Promise<void> {
    const signIn = await ask('/services/identity/sign-in', { body: { token: customToken } });
    this.keep(signIn as SignIn);
  }

  /** Also works without a connection. */
  signOut(): void {
    if (!this.current) return;
    ask('/services/identity/sign-out', { body: { renewal: this.current.renewal } }).catch(() => {});
    this.keep(undefined);
  }

  /** Absent for a guest. Renewed first if it expires soon or is the one that the services have `refused`. */
  async token(refused?: string): Promise<string | undefined> {
    const { current } = this;
    if (!current || (current.token !== refused && Date.now() < current.renewAt)) return current?.token;
    if (this.renewing?.signIn !== current) this.renewing = { signIn: current, done: this.renew(current) };
    await this.renewing.done;
    return this.current?.token;
  }

  /** Runs a request with the current token, and once more with a new one if the services reject the first. */
  async withToken<T>(request: (token: string | undefined) => Promise<T>): Promise<T> {
    const token = await this.token();
    try {
      return await request(token);
    } catch (error) {
      if (!token || !failedAs(error, 'signed-out')) throw error;
      return request(await this.token(token));
    }
  }

  /**
   * Calls `changed` when another user signs in, on sign-out, and when the token is renewed. Its argument tells whether
   * another tab has caused the change. Returns a function that removes the listener.
   */
  listen(changed: Listener): () => void {
    this.listeners.add(changed);
    return () => this.listeners.delete(changed);
  }

  private async renew(signIn: KeptSignIn): Promise<void> {
    try {
      const renewed = await ask('/services/identity/renew', { body: { renewal: signIn.renewal } });
      if (this.current === signIn) this.keep({ ...signIn, ...(renewed as Renewed) });
    } catch (error) {
      this.renewing = undefined;
      if (this.current !== signIn) return;
      if (failedAs(error, 'signed-out')) this.keep(undefined);
      throw error;
    }
  }

  private keep(signIn: SignIn | undefined): void {
    // Renew the token shortly before it expires.
    const kept = signIn && { ...signIn, renewAt: Date.now() + signIn.age * 900 };
    this.kept.set('signed_in', kept);
    this.become(kept);
  }

  private become(signIn: KeptSignIn | undefined, isByOtherTab = false): void {
    this.current = signIn;
    for (const changed of this.listeners) changed(isByOtherTab);
  }
}

export const identity = new Identity();
