import { createContext, useContext, useEffect, useEffectEvent, useLayoutEffect } from 'react';
import type { Entry, LosesSomething, Opened } from './Entry.ts';

/** What a screen, dialog or sheet knows of its own place on the stack. */
export type OwnEntry<Result> = Opened<Result> & Pick<Entry, 'isLastScreen' | 'isCovered' | 'goBack'>;

export const EntryContext = createContext<Entry | undefined>(undefined);

function useOwnEntry(): Entry {
  const entry = useContext(EntryContext);
  if (!entry) throw new Error('Only what lies on the stack has an entry there');
  return entry;
}

/** The entry that a component is part of: to close it, with a result if it has one. */
export function useEntry<Result = unknown>(): OwnEntry<Result> {
  return useOwnEntry() as OwnEntry<Result>;
}

/** For a sheet that a finger cannot draw away: what was typed would be gone with it. */
export function useFixedSheet(): void {
  const entry = useOwnEntry();
  useEffect(() => entry.fix(), [entry]);
}

/**
 * For what people fill in: neither the browser nor the bottom bar of a screen that lies above closes it without asking, once
 * it is begun. Where more is known than whether it was touched, `losesSomething` tells.
 */
export function useForm(losesSomething?: LosesSomething): void {
  const entry = useContext(EntryContext);
  useEffect(() => entry?.becomeForm(losesSomething), [entry, losesSomething]);
}

/** While it is active, the back key does this and the screen stays: a menu that closes first, a question before leaving. */
export function useBackKey(action: () => void, isActive = true): void {
  const entry = useOwnEntry();
  const act = useEffectEvent(action);

  useLayoutEffect(() => {
    if (!isActive) return;
    const goBack = () => act();
    entry.addBackAction(goBack);
    return () => entry.removeBackAction(goBack);
  }, [entry, isActive]);
}
