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
 * Saves the answers of a step in the advertisement. Returns the click handler of the step's button, which finishes the
 * step and calls `onNext`.
 *
 * With `isEdit`, the user edits only this step, and the answers are saved when the user leaves it. Otherwise they are
 * saved as they are entered, so they are kept when the user goes back a step or the browser discards the tab.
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
