import { reaction, untracked } from 'mobx';
import { useContext, useEffect, useState } from 'react';
import { EntryContext } from '../navigation/EntryContext.ts';

export interface StateObject {
  /** To begin what must end with the screen: loads, subscriptions. */
  start?(): unknown;
  /** The screen above has closed. What may have changed there is read again. */
  comeBack?(): unknown;
  /** From here on what arrives is dropped. */
  dispose?(): void;
}

/** Makes a screen's state object once and ends it with the screen: `const order = useStateObject(() => new Order(id));` */
export function useStateObject<State extends object>(make: () => State & StateObject): State {
  // The screen does not follow what the object reads while it is made.
  const [state] = useState(() => untracked(make));
  const entry = useContext(EntryContext);

  useEffect(() => {
    state.start?.();
    const stopWatching = reaction(
      () => entry?.isCovered,
      // Both can have closed at once.
      (isCovered) => !isCovered && entry?.isOpen && state.comeBack?.(),
    );
    return () => {
      stopWatching();
      state.dispose?.();
    };
  }, [state, entry]);
  return state;
}
