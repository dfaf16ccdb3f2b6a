// Values that the app stores on the device. If the browser refuses to store a value, it is kept in memory until the
// page is closed.

import type { Json } from '#wire/encoding.ts';
import type { SignIn } from '#wire/identity.ts';

/** All stored keys with the types of their values, which are limited to JSON. */
export type StoredPreferences = {
  signed_in: SignIn & { renewAt: number };
  /** Identifies this device when the services push messages to it. */
  push_token: string;
  /** Id of this device. An account can only be signed in on the device whose id is stored in the user's document. */
  device_id: string;
  remote_values: { fetchedAt: number; values: Record<string, string> };
  /** Whether the user was asked for permission to show notifications. */
  asked_for_notices: boolean;
  user_stored_locale: string;
  provider_stored_locale: string;
  is_first_time_to_open_app: boolean;
  /** Despite the name, the date on which the app last showed ads at startup. Stored in `tabPreferences`. */
  is_first_time: string;
  /** Despite the name, the date on which the app last asked for a rating. Stored in `tabPreferences`. */
  is_first_time_to_rate: string;
  /** The earliest time to ask for a rating, in milliseconds since 1970. Null if the user has rated the app. */
  ask_for_rating_after: number | null;
  /** The typo has to stay, because the key is already stored on devices. */
  is_first_time_tutotial: boolean;
  /** JSON of a sign-in that was started but not finished. */
  temp_user: string;
  /** An unfinished sign-on with the national identity service. Stored in `tabPreferences`. */
  sign_on: {
    signature: string;
    /** The user who started the sign-on. Absent for a guest. */
    uid?: string | undefined;
    /** True after the app has found out that the person has no account yet. */
    isNew?: boolean;
  };
  /** Whether a guest has skipped the sign-in, so that a reload skips it too. Stored in `tabPreferences`. */
  looks_around: boolean;
  /** Phone number with which the user tried to sign in, but which has no account yet. Stored in `tabPreferences`. */
  number_without_account: string;
  /** Promo codes for unpaid fees. Each key contains the item's path and the fee in riyals: "campaigns/abc 250". */
  promo_codes: Record<string, string | undefined>;
  /** The account for which an SMS code must still be entered. Stored in `tabPreferences`. */
  to_confirm: {
    user: object;
    isSignUp: boolean;
    /** The new profile picture. `content` is in base64. */
    image?: { name: string; type: string; content: string };
  };
  /** Unsubmitted form input. Each key consists of the user's uid and the form's id. Stored in `tabPreferences`. */
  typed_answers: Record<
    string,
    {
      /** Id of the document that the form will create. */
      id: string;
      values: { [key: string]: Json };
      /** Dates in milliseconds since 1970. Absent in drafts of earlier versions of the app. */
      dates?: Record<string, number>;
      keptAt?: number;
    }
  >;
  /** Chat drafts, and sent messages that may not have arrived. Restored from `tabPreferences` after a reload. */
  typed_messages: {
    uid: string | undefined;
    /** Drafts by conversation id. */
    texts: Record<string, string>;
    /** Sent messages that may not have arrived. */
    sent: { conversationId: string; id: string; text: string; isFirst?: boolean | undefined }[];
  };
};

export class Preferences {
  /** Values kept in memory because the browser refused to store them. */
  private readonly refusedValues = new Map<string, string | undefined>();

  constructor(
    private readonly storage: Pick<Storage, 'getItem' | 'setItem' | 'removeItem'> | undefined = openStorage(
      'localStorage',
    ),
  ) {}

  get<Key extends keyof StoredPreferences>(key: Key): StoredPreferences[Key] | undefined {
    const text = this.refusedValues.has(key) ? this.refusedValues.get(key) : this.storage?.getItem(key);
    try {
      return text == null ? undefined : JSON.parse(text);
    } catch {
      return undefined;
    }
  }

  /** Undefined removes the value. */
  set<Key extends keyof StoredPreferences>(key: Key, value: StoredPreferences[Key] | undefined): void {
    const text = value === undefined ? undefined : JSON.stringify(value);
    this.refusedValues.delete(key);
    try {
      if (!this.storage) throw new Error('There is no storage.');
      if (text === undefined) this.storage.removeItem(key);
      else this.storage.setItem(key, text);
    } catch {
      this.refusedValues.set(key, text);
    }
  }

  /** Calls `onChange` when another tab changes the value, and when the page returns from the back/forward cache. */
  listen(key: keyof StoredPreferences, onChange: () => void): void {
    globalThis.addEventListener?.('storage', (event) => {
      if (event.key === key || event.key === null) onChange();
    });
    globalThis.addEventListener?.('pageshow', ({ persisted }) => persisted && onChange());
  }
}

function openStorage(name: 'localStorage' | 'sessionStorage'): Storage | undefined {
  try {
    return globalThis[name];
  } catch {
    return undefined;
  }
}

export const preferences = new Preferences();

/** Values for this tab only. They are kept when the page is reloaded, and deleted when the tab is closed. */
export const tabPreferences = new Preferences(openStorage('sessionStorage'));
