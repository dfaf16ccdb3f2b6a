import { useEffect, useState } from 'react';

interface StateObject {
  /** To begin what must end with the screen: loads, subscriptions. */
  start?(): unknown;
  /** From here on what arrives is dropped. */
  dispose?(): void;
}

/** Makes a screen's state object once and ends it with the screen: `const order = useStateObject(() => new Order(id));` */
export function useStateObject<State extends StateObject>(make: () => State): State {
  const [state] = useState(make);
  useEffect(() => {
    state.start?.();
    return () => state.dispose?.();
  }, [state]);
  return state;
}
