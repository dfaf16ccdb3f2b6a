// Who is signed in on this device, and the tokens that prove it. All tabs agree.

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

  /** Absent for a guest. Known at once, also right after the page was loaded. */
  get uid(): string | undefined {
    return this.current?.uid;
  }

  /** For a page that closes and cannot wait for `token`. It may have run out. */
  get latestToken(): string | undefined {
    return this.current?.token;
  }

  /** With a custom token, which is good for one time. */
  async signIn(customToken: string): Promise<void> {
    const signIn = await ask('/services/identity/sign-in', { body: { token: customToken } });
    this.keep(signIn as SignIn);
  }

  /** Works without a connection too. */
  signOut(): void {
    if (!this.current) return;
    ask('/services/identity/sign-out', { body: { renewal: this.current.renewal } }).catch(() => {});
    this.keep(undefined);
  }

  /** Absent for a guest. One that runs out soon, or that the services `refused`, is renewed first. */
  async token(refused?: string): Promise<string | undefined> {
    const { current } = this;
    if (!current || (current.token !== refused && Date.now() < current.renewAt)) return current?.token;
    if (this.renewing?.signIn !== current) this.renewing = { signIn: current, done: this.renew(current) };
    await this.renewing.done;
    return this.current?.token;
  }

  /** For requests that carry the token: once more with a new one when the services refuse the first. */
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
   * Tells when somebody else is signed in, or nobody, and when there is a new token, and whether another tab has done it.
   * Answers how to stop.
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
    // A little before the token runs out.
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
