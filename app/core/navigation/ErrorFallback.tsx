import { observer } from 'mobx-react-lite';
import { tr } from '../localization/tr.ts';
import sad from '../theme/art/states/sad.svg';
import { FilledButton } from '../widgets/buttons/FilledButton.tsx';
import { UnfilledButton } from '../widgets/buttons/UnfilledButton.tsx';
import { EmptyListText } from '../widgets/lists/EmptyListText.tsx';
import { useEntry } from './EntryContext.ts';
import styles from './ErrorFallback.module.css';

/** Replaces a screen, dialog or sheet that could not be loaded or rendered. */
export const ErrorFallback = observer(function ErrorFallback({ onRetry }: { onRetry: () => void }) {
  const entry = useEntry();
  const buttons = (
    <div className={styles.buttons}>
      <FilledButton onClick={onRetry} textSize={20}>
        {tr('reload')}
      </FilledButton>
      {!entry.isOnlyScreen && <UnfilledButton onClick={() => entry.close()}>{tr('back')}</UnfilledButton>}
    </div>
  );

  return (
    <div className={styles.failure}>
      <EmptyListText picture={sad} action={buttons}>
        {tr('something_went_wrong_please_try_again')}
      </EmptyListText>
    </div>
  );
});
