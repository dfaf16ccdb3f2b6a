import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import type { Attributes } from '../../models/Attributes.ts';
import { AuthService } from '../../services/AuthService.ts';
import { DynamicLinkService } from '../../services/DynamicLinkService.ts';
import { ButtonFrame } from '../buttons/ButtonFrame.tsx';
import { Icon } from '../icons/Icon.tsx';
import styles from './PhoneDynamicItem.module.css';

interface Props {
  attribute: Attributes;
  advertiserId: string | undefined;
  /** Shown and called in place of the advertiser's own. */
  unifiedNumber?: string | undefined;
}

/** The phone number of an advertisement. A tap calls it. */
export const PhoneDynamicItem = observer(function PhoneDynamicItem({ attribute, advertiserId, unifiedNumber }: Props) {
  const number = unifiedNumber ?? attribute.answer?.ar;
  const call = () => DynamicLinkService.instance.launchURL(`tel:${number}`);
  return (
    <div className={styles.row}>
      <span className={styles.label}>{tr('phone_num')}</span>
      {number && (
        <>
          <button type="button" dir="ltr" onClick={call}>
            {number}
          </button>
          {advertiserId !== AuthService.instance.currentUserUid() && (
            <ButtonFrame className={styles.icon} aria-label={tr('call')} onClick={call}>
              <Icon name="phone" size={16} />
            </ButtonFrame>
          )}
        </>
      )}
    </div>
  );
});
