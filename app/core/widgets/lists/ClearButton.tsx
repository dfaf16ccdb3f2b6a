import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { FeedbackService } from '../../services/FeedbackService.tsx';
import { ButtonFrame } from '../buttons/ButtonFrame.tsx';
import { Icon } from '../icons/Icon.tsx';
import type { ClearableList } from './ClearableList.ts';
import styles from './ClearButton.module.css';

interface Props {
  list: ClearableList<unknown>;
  /** Title and text of the confirmation dialog. */
  title: string;
  desc: string;
}

/** A title bar button that clears a list after a confirmation. It is disabled while the list is empty. */
export const ClearButton = observer(function ClearButton({ list, title, desc }: Props) {
  async function clear() {
    if (await FeedbackService.instance.confirm({ title, desc, yes: tr('delete'), isDeletion: true }))
      await list.clear();
  }
  return (
    <ButtonFrame className={styles.clear} aria-label={tr('delete')} onClick={list.isEmpty ? undefined : clear}>
      <Icon name="states/bin" size={20} />
    </ButtonFrame>
  );
});
