import { reaction, untracked } from 'mobx';
import { useContext, useEffect, useState } from 'react';
import { EntryContext } from '../navigation/EntryContext.ts';

export interface StateObject {
  /** Called when the screen is mounted, for example to load data or to start a subscription. */
  start?(): unknown;
  /** Called when a screen on top of this one has closed. Reloads data that may have changed there. */
  reload?(): unknown;
  /** Called when the screen is unmounted, for example to end a subscription. */
  dispose?(): void;
}

/**
 * Creates the state object of a screen once, and disposes of it with the screen:
 * `const order = useStateObject(() => new Order(id));`
 */
export function useStateObject<State extends object>(create: () => State & StateObject): State {
  // Observables that `create` reads must not cause the screen to render again.
  const [state] = useState(() => untracked(create));
  const entry = useContext(EntryContext);

  useEffect(() => {
    state.start?.();
    const stopWatching = reaction(
      () => entry?.isCovered,
      // Do not reload if this screen has closed together with the screen on top of it.
      (isCovered) => !isCovered && entry?.isOpen && state.reload?.(),
    );
    return () => {
      stopWatching();
      state.dispose?.();
    };
  }, [state, entry]);
  return state;
}
