import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { DynamicLinkService } from '../../services/DynamicLinkService.ts';
import { FilledButton } from '../buttons/FilledButton.tsx';
import { RoundedContainer } from '../frames/RoundedContainer.tsx';
import { Icon } from '../icons/Icon.tsx';
import { Avatar } from '../pictures/Avatar.tsx';
import { Stars } from '../ratings/Stars.tsx';
import styles from './ProviderInfoItem.module.css';
import { ProviderName, type ProviderNameProps } from './ProviderName.tsx';

interface Props extends ProviderNameProps {
  chatViaApp: () => void;
  /** Whether the chat is being opened. */
  isChatLoading?: boolean;
}

/** Card of the provider of an order, with buttons to chat with them and to call them. */
export const ProviderInfoItem = observer(function ProviderInfoItem({ chatViaApp, isChatLoading, ...provider }: Props) {
  const { providerProfileImage, ratingAsProvider, phoneNumber } = provider.user;
  return (
    <RoundedContainer className={styles.card}>
      <h2>{tr('provider')}</h2>
      <div className={styles.provider}>
        <Avatar url={providerProfileImage} />
        <ProviderName {...provider} />
      </div>
      <div className={styles.ways}>
        <Stars value={ratingAsProvider} size={12} spacing={2} />
        <FilledButton
          className={styles.chat}
          textSize={10}
          trailing={<Icon name="arrow-left" size={14} directional className={styles.forward} />}
          busy={isChatLoading}
          onClick={chatViaApp}
        >
          {tr('via_app')}
        </FilledButton>
        <FilledButton
          color="title"
          textSize={10}
          trailing={<Icon name="phone" size={13} />}
          onClick={() => DynamicLinkService.instance.launchURL(`tel:${phoneNumber}`)}
        >
          {tr('call')}
        </FilledButton>
      </div>
    </RoundedContainer>
  );
});
