import { autorun } from 'mobx';
import { useBackKey, useEntry, useForm } from '#core/navigation/EntryContext.ts';
import { type StateObject, useStateObject } from '#core/widgets/useStateObject.ts';

/** The answers of one step, with the way into the advertisement's record and out of it. */
interface Step {
  write(): void;
  /** For answers that can be changed further on too. */
  read?(): void;
  /** Brings back what was there, in place of answers that cannot stand. */
  restore?(): void;
}

/**
 * Whoever goes a step back within the road finds their answers again on the way forward, finished or not. What they type is in
 * the record at once: that outlives a page which the phone throws away. Where a single step is edited, nothing asks for the
 * answers again: there the way back keeps those that can stand. Answers how to finish the step: people who return to it then
 * find there what they have corrected further on. Until it is finished, what they are typing stays, whatever they look up.
 */
export function useKeptAnswers(step: Step, isEdit: boolean): () => void {
  const screen = useEntry();
  // The screen where the road begins, or the list of what is edited, asks for all steps.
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
    const comeBack = () => {
      if (!stopWriting) step.read?.();
      start();
    };
    return { start, finish, comeBack, dispose: finish };
  });
  return finish;
}
