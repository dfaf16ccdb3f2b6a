import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import { DynamicLinkService } from '#core/services/DynamicLinkService.ts';
import { FilledButton } from '#core/widgets/buttons/FilledButton.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import { FactRow } from './FactRow.tsx';
import styles from './PhoneRow.module.css';

interface Props {
  /** Undefined while loading. The row is shown without the number then, so that the page does not jump later. */
  number: string | undefined;
  canCall: boolean | undefined;
}

export const PhoneRow = observer(function PhoneRow({ number, canCall }: Props) {
  const phoneUrl = `tel:${number}`;
  const call = () => DynamicLinkService.instance.launchURL(phoneUrl);
  return (
    <FactRow label={tr('phone_num')}>
      <div className={styles.phone}>
        {number && (
          // A link, so that a long press offers to copy or save the number.
          <a
            className={styles.number}
            dir="ltr"
            href={phoneUrl}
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
