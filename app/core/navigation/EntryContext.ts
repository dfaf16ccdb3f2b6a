import { createContext, useContext, useEffect, useEffectEvent, useLayoutEffect } from 'react';
import type { Entry, EntryHandle, HasUnsavedInput } from './Entry.ts';

/** The members of a stack entry that components inside the entry can use. */
export type EntryControls<Result> = EntryHandle<Result> & Pick<Entry, 'isOnlyScreen' | 'isCovered' | 'goBack'>;

export const EntryContext = createContext<Entry | undefined>(undefined);

function useInternalEntry(): Entry {
  const entry = useContext(EntryContext);
  if (!entry) throw new Error('This component is not part of a stack entry.');
  return entry;
}

/** Returns the stack entry that the component is part of, for example to close it with a result. */
export function useEntry<Result = unknown>(): EntryControls<Result> {
  return useInternalEntry() as EntryControls<Result>;
}

/** Prevents the sheet from being closed by dragging, which would lose what the user has typed. */
export function useDisableDrag(): void {
  const entry = useInternalEntry();
  useEffect(() => entry.disableDrag(), [entry]);
}

/**
 * Marks the entry as a form. If it contains unsaved input, the user must confirm before closing the browser tab or
 * leaving through the bottom bar. By default, everything entered since the last save is unsaved input.
 */
export function useForm(hasUnsavedInput?: HasUnsavedInput): void {
  const entry = useContext(EntryContext);
  useEffect(() => entry?.markAsForm(hasUnsavedInput), [entry, hasUnsavedInput]);
}

/** While `isActive`, the back key runs `action` instead of closing the screen, for example to close a menu first. */
export function useBackKey(action: () => void, isActive = true): void {
  const entry = useInternalEntry();
  const runAction = useEffectEvent(action);

  useLayoutEffect(() => {
    if (!isActive) return;
    const backAction = () => runAction();
    entry.addBackAction(backAction);
    return () => entry.removeBackAction(backAction);
  }, [entry, isActive]);
}
