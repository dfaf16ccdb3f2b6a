// The user who is signed in on this device, and the tokens that prove it. All tabs share the same sign-in.

import { hasErrorCode } from '#wire/documents.ts';
import type { Renewed, SignIn } from '#wire/identity.ts';
import { fetchJson } from './http.ts';
import { preferences, type StoredPreferences } from './preferences.ts';

type StoredSignIn = StoredPreferences['signed_in'];
type Listener = (isByOtherTab: boolean) => void;

export class Identity {
  private currentSignIn: StoredSignIn | undefined;
  private pendingRenewal: { signIn: StoredSignIn; done: Promise<void> } | undefined;
  private readonly listeners = new Set<Listener>();

  constructor(private readonly storage = preferences) {
    this.currentSignIn = storage.get('signed_in');
    storage.listen('signed_in', () => this.setCurrentSignIn(storage.get('signed_in'), true));
  }

  /** Absent for a guest. Available immediately, even right after the page has loaded. */
  get uid(): string | undefined {
    return this.currentSignIn?.uid;
  }

  /** The latest token, which may have expired. For requests that cannot wait until `token()` has renewed it. */
  get latestToken(): string | undefined {
    return this.currentSignIn?.token;
  }

  /** Signs in with a custom token, which can be used only once. */
  async signIn(customToken: string): Promise<void> {
    const signIn = await fetchJson('/services/identity/sign-in', { body: { token: customToken } });
    this.storeSignIn(signIn as SignIn);
  }

  /** Also works without a connection. */
  signOut(): void {
    if (!this.currentSignIn) return;
    fetchJson('/services/identity/sign-out', { body: { renewal: this.currentSignIn.renewal } }).catch(() => {});
    this.storeSignIn(undefined);
  }

  /**
   * Returns the user's token, or undefined for a guest. Renews the token first if it expires soon or if the services
   * have rejected it (`refusedToken`).
   */
  async token(refusedToken?: string): Promise<string | undefined> {
    const current = this.currentSignIn;
    if (!current || (current.token !== refusedToken && Date.now() < current.renewAt)) return current?.token;
    if (this.pendingRenewal?.signIn !== current)
      this.pendingRenewal = { signIn: current, done: this.renewToken(current) };
    await this.pendingRenewal.done;
    return this.currentSignIn?.token;
  }

  /** Runs a request with the current token, and once more with a new one if the services reject the first. */
  async withToken<T>(request: (token: string | undefined) => Promise<T>): Promise<T> {
    const token = await this.token();
    try {
      return await request(token);
    } catch (error) {
      if (!token || !hasErrorCode(error, 'signed-out')) throw error;
      return request(await this.token(token));
    }
  }

  /** Calls `onChange` on sign-in, sign-out and token renewal. Passes true if another tab has caused the change. */
  listen(onChange: Listener): () => void {
    this.listeners.add(onChange);
    return () => this.listeners.delete(onChange);
  }

  private async renewToken(signIn: StoredSignIn): Promise<void> {
    try {
      const renewed = await fetchJson('/services/identity/renew', { body: { renewal: signIn.renewal } });
      if (this.currentSignIn === signIn) this.storeSignIn({ ...signIn, ...(renewed as Renewed) });
    } catch (error) {
      this.pendingRenewal = undefined;
      if (this.currentSignIn !== signIn) return;
      if (hasErrorCode(error, 'signed-out')) this.storeSignIn(undefined);
      throw error;
    }
  }

  private storeSignIn(signIn: SignIn | undefined): void {
    // `age` is the token's lifetime in seconds. Renew the token after 90% of this time, before it expires.
    const storedSignIn = signIn && { ...signIn, renewAt: Date.now() + signIn.age * 1000 * 0.9 };
    this.storage.set('signed_in', storedSignIn);
    this.setCurrentSignIn(storedSignIn);
  }

  private setCurrentSignIn(signIn: StoredSignIn | undefined, isByOtherTab = false): void {
    this.currentSignIn = signIn;
    for (const listener of this.listeners) listener(isByOtherTab);
  }
}

export const identity = new Identity();
