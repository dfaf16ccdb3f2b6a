import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import { DynamicLinkService } from '#core/services/DynamicLinkService.ts';
import { ButtonFrame } from '#core/widgets/buttons/ButtonFrame.tsx';
import { FilledButton } from '#core/widgets/buttons/FilledButton.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import { FactRow } from './FactRow.tsx';
import styles from './PhoneRow.module.css';

interface Props {
  /** Absent until it is known. Its row keeps the place. */
  number: string | undefined;
  canCall: boolean | undefined;
}

/** Where people who are interested call. */
export const PhoneRow = observer(function PhoneRow({ number, canCall }: Props) {
  const call = () => DynamicLinkService.instance.launchURL(`tel:${number}`);
  return (
    <FactRow label={tr('phone_num')}>
      <div className={styles.phone}>
        {number && (
          <ButtonFrame className={styles.number} dir="ltr" onClick={call}>
            {number}
          </ButtonFrame>
        )}
        {number && canCall && (
          <FilledButton className={styles.call} aria-label={tr('call')} onClick={call}>
            <Icon name="phone" size={14} />
          </FilledButton>
        )}
      </div>
    </FactRow>
  );
});
