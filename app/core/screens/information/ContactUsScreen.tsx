import { observer } from 'mobx-react-lite';
import { remoteConfig } from '#platform/remoteConfig.ts';
import { tr } from '../../localization/tr.ts';
import type { ServiceOrder } from '../../models/ServiceOrder.ts';
import { navigateTo } from '../../navigation/navigation.ts';
import { DynamicLinkService } from '../../services/DynamicLinkService.ts';
import { checkUserLoggedIn } from '../../services/SettingsProvider.ts';
import { BaseScaffold } from '../../widgets/frames/BaseScaffold.tsx';
import { SettingsCard } from '../../widgets/frames/SettingsCard.tsx';
import { SettingsItem } from '../../widgets/frames/SettingsItem.tsx';
import { Icon } from '../../widgets/icons/Icon.tsx';
import { NewTicketScreen } from '../tickets/NewTicketScreen.tsx';
import { PreviousTicketsScreen } from '../tickets/PreviousTicketsScreen.tsx';

declare module '../../navigation/routes.ts' {
  interface InitialDataByRoute {
    '/ContactUsScreen': ServiceOrder;
  }
}

/** Ways to contact support. New tickets include the number of `order`, if given. Guests cannot open tickets. */
export const ContactUsScreen = observer(function ContactUsScreen({ order }: { order?: ServiceOrder | undefined }) {
  const about = order && `${tr('service_no')}: ${order.orderNumber}`;
  const call = () => DynamicLinkService.instance.launchURL(`tel:${remoteConfig.text('contact_number') ?? ''}`);
  return (
    <BaseScaffold title={tr('account_connect_us')} cards>
      {checkUserLoggedIn() && (
        <>
          <ContactOption
            title={tr('open_new_ticket')}
            onTap={() => navigateTo(<NewTicketScreen about={about} />, { mustLogged: true })}
          />
          <ContactOption
            title={tr('prev_tickets')}
            onTap={() => navigateTo(<PreviousTicketsScreen />, { mustLogged: true })}
          />
        </>
      )}
      <ContactOption title={tr('call')} onTap={call} />
    </BaseScaffold>
  );
});

function ContactOption({ title, onTap }: { title: string; onTap: () => void }) {
  return (
    <SettingsCard>
      <SettingsItem
        title={title}
        trailing={<Icon name="chevron-right" color="hint" size={12} directional />}
        onTap={onTap}
      />
    </SettingsCard>
  );
}
