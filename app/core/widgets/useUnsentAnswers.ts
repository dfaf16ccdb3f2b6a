import { useContext, useState } from 'react';
import { AuthService } from '../data/AuthService.ts';
import type { Entry } from '../navigation/Entry.ts';
import { EntryContext } from '../navigation/EntryContext.ts';
import { keepTyped } from './keepTyped.ts';
import { type StateObject, useStateObject } from './useStateObject.ts';

/** A state object without its sheet or screen. */
class Answers<State> {
  readonly state: State;
  /** Where they were typed last. */
  entry: Entry | undefined;
  leave = () => {};

  constructor(
    readonly key: string,
    make: (close: () => void) => State,
  ) {
    this.state = make(this.close);
  }

  readonly close = () => {
    unsent.delete(this.key);
    this.leave();
  };
}

const unsent = new Map<string, Answers<object>>();

/**
 * `useStateObject` for what people leave before they have sent it: to look something up, or by a tap beside a sheet. It opens
 * again with what this person has typed, also on a page that is loaded anew, where files and choices from a list are gone.
 * `close`, which its state object gets too, ends that: the answers were sent, or given up.
 * `const [rated, close] = useUnsentAnswers(`order ${id}`, sheet.close, (close) => new Rating(id, close));`
 */
export function useUnsentAnswers<State extends object>(
  about: string,
  leave: () => void,
  make: (close: () => void) => State & StateObject,
): [State, () => void] {
  const entry = useContext(EntryContext);
  const [answers] = useState(() => {
    const key = `${AuthService.instance.currentUserUid()} ${about}`;
    const before = unsent.get(key) as Answers<State> | undefined;
    const found = before ?? new Answers(key, make);
    unsent.set(key, found);
    found.leave = leave;
    const isBegun = () => unsent.get(key) === found && found.entry?.isTouched === true;
    // The files and choices among them would still be lost with the page.
    if (before ? isBegun() : keepTyped(about, found.state, isBegun)) entry?.touch();
    found.entry = entry;
    return found;
  });
  return [useStateObject(() => answers.state), answers.close];
}
