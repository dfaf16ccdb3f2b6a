import { autorun } from 'mobx';
import { useBackKey, useEntry, useForm } from '#core/navigation/EntryContext.ts';
import { type StateObject, useStateObject } from '#core/widgets/useStateObject.ts';

/** The state of one step. It writes its answers to the advertisement and can read them back. */
interface Step {
  write(): void;
  /** Reads the answers from the advertisement again, in case a later screen has changed them. */
  read?(): void;
  /** Undoes changes that must not be saved, such as invalid values. Called when the user goes back from an edit. */
  restore?(): void;
}

/**
 * Writes the answers of a step to the advertisement.
 *
 * While the user creates an advertisement, the answers are written after every change. So they are kept when the user
 * goes back a step or the browser discards the tab.
 *
 * If the user edits only this step (`isEdit`), the answers are written when the user leaves the step.
 *
 * Returns the click handler of the step's button, which calls `onNext`.
 */
export function useStepAutosave(step: Step, isEdit: boolean, onNext: () => unknown): () => void {
  const screen = useEntry();
  // Leaving a single step needs no confirmation. The user is asked when they close the whole form.
  useForm(() => false);
  useBackKey(() => {
    if (isEdit) {
      step.restore?.();
      step.write();
    }
    screen.close();
  });

  const { finish } = useStateObject((): StateObject & { finish(): void } => {
    if (isEdit) return { finish: () => step.write() };
    let stopWriting: (() => void) | undefined;
    const start = () => {
      stopWriting ??= autorun(() => step.write());
    };
    const finish = () => {
      stopWriting?.();
      stopWriting = undefined;
    };
    const reload = () => {
      if (!stopWriting) step.read?.();
      start();
    };
    return { start, finish, reload, dispose: finish };
  });
  return () => {
    finish();
    onNext();
  };
}
