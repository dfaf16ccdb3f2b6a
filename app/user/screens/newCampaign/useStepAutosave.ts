import { autorun } from 'mobx';
import { useBackKey, useEntry, useForm } from '#core/navigation/EntryContext.ts';
import { type StateObject, useStateObject } from '#core/widgets/useStateObject.ts';

/** The answers of one step. They are written to the campaign and can be read back from it. */
interface Step {
  write(): void;
  /** Reads the answers from the campaign again. Needed if a later screen can change them. */
  read?(): void;
  /** Called when the user goes back from an edit. Undoes changes that must not be kept, such as invalid values. */
  restore?(): void;
}

/**
 * Saves the answers of a step in the campaign.
 *
 * For a new campaign, answers are written while the user enters them. They are kept when the user goes back a step or
 * the browser discards the page. A finished step that is opened again shows corrections made in later steps.
 *
 * If only this step is edited (`isEdit`), the answers are written when the user leaves it. If they leave by going back,
 * `restore` is called first.
 *
 * Returns the handler of the step's button, which finishes the step and calls `onNext`.
 */
export function useStepAutosave(step: Step, isEdit: boolean, onNext: () => unknown): () => void {
  const screen = useEntry();
  // Leaving a step needs no confirmation. The first screen of the flow or the edit screen asks for all steps together.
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
