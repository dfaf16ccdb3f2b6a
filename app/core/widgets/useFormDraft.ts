import { useContext, useState } from 'react';
import { AuthService } from '../data/AuthService.ts';
import type { Entry } from '../navigation/Entry.ts';
import { EntryContext } from '../navigation/EntryContext.ts';
import { persistFormInput } from './persistFormInput.ts';
import { type StateObject, useStateObject } from './useStateObject.ts';

/** The state object of a form. It outlives the sheet or screen that shows the form. */
class FormDraft<State> {
  readonly state: State;
  /** The sheet or screen in which the form was most recently opened. */
  entry: Entry | undefined;
  closeForm = () => {};

  constructor(
    readonly key: string,
    create: (close: () => void) => State,
  ) {
    this.state = create(this.close);
  }

  readonly close = () => {
    draftsByKey.delete(this.key);
    this.closeForm();
  };
}

const draftsByKey = new Map<string, FormDraft<object>>();

/**
 * Keeps the answers in a form when the user leaves it, and restores them when the user opens the form again. After a
 * page reload, files and selected records, such as a client, are not restored.
 *
 * If the form creates a document, pass the state object or its property `record` to `storeOnce` or `storeRecord`. Then
 * submitting the form again after a reload creates no duplicate (see `persistFormInput`). Forms that look for an
 * earlier document before they submit do not need this.
 *
 * Returns the state object of the form, and a function that discards the answers and calls `closeForm`. Call this
 * function when the user has submitted or cancelled the form. It is also passed to `create`.
 * `const [rating, close] = useFormDraft(`order ${id}`, sheet.close, (close) => new Rating(id, close));`
 */
export function useFormDraft<State extends object>(
  formId: string,
  closeForm: () => void,
  create: (close: () => void) => State & StateObject,
): [State, () => void] {
  const entry = useContext(EntryContext);
  const [formDraft] = useState(() => {
    const key = `${AuthService.instance.currentUserUid()} ${formId}`;
    const existing = draftsByKey.get(key) as FormDraft<State> | undefined;
    const draft = existing ?? new FormDraft(key, create);
    draftsByKey.set(key, draft);
    draft.closeForm = closeForm;
    const hasUnsavedInput = () => draftsByKey.get(key) === draft && draft.entry?.isTouched === true;
    // The form can contain answers from when it was last open, or from before a page reload. They are still unsaved, so
    // the browser must warn the user before the tab is closed.
    const hasEarlierAnswers = existing ? hasUnsavedInput() : persistFormInput(formId, draft.state, hasUnsavedInput);
    if (hasEarlierAnswers) entry?.markTouched();
    draft.entry = entry;
    return draft;
  });
  return [useStateObject(() => formDraft.state), formDraft.close];
}
