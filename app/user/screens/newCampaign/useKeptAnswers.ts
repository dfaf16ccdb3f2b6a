import { useBackKey, useEntry } from '#core/navigation/EntryContext.ts';

/**
 * Whoever goes a step back within the road finds their answers again on the way forward, finished or not. Where a single
 * step is edited, going back is leaving it as it was.
 */
export function useKeptAnswers(write: () => void, isEdit: boolean): void {
  const screen = useEntry();
  const keepAndClose = () => {
    write();
    screen.close();
  };
  useBackKey(keepAndClose, !isEdit);
}
