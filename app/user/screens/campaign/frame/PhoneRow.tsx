import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import { DynamicLinkService } from '#core/services/DynamicLinkService.ts';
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
  const address = `tel:${number}`;
  const call = () => DynamicLinkService.instance.launchURL(address);
  return (
    <FactRow label={tr('phone_num')}>
      <div className={styles.phone}>
        {number && (
          // A long press offers to keep or to copy it.
          <a
            className={styles.number}
            dir="ltr"
            href={address}
            onClick={(event) => {
              event.preventDefault();
              call();
            }}
          >
            {number}
          </a>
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
