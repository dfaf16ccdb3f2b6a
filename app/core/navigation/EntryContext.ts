import { createContext, useContext, useEffect, useEffectEvent, useLayoutEffect } from 'react';
import type { Entry, Opened } from './Entry.ts';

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

/** For what people fill in: the bottom bar of a screen that lies above does not close it without asking. */
export function useForm(): void {
  const entry = useContext(EntryContext);
  useEffect(() => entry?.becomeForm(), [entry]);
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
