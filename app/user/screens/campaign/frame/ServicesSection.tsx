import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import type { Campaign } from '#core/models/Campaign.ts';
import logo from '#core/theme/art/logo/logo.svg';
import stc from '#core/theme/art/stand-ins/stc-square.svg';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import { openOrderOf, openStoreLocator, reportCampaign } from '../campaignActions.tsx';
import { ActionTile, ActionTiles } from './ActionTile.tsx';
import { Section } from './Section.tsx';

interface Props {
  campaign: Campaign;
  isFundingHidden: boolean;
  canReport: boolean;
}

/** Further services and actions for users who are interested in the property. */
export const ServicesSection = observer(function ServicesSection({ campaign, isFundingHidden, canReport }: Props) {
  return (
    <Section title={tr('different_services')}>
      <ActionTiles>
        <ActionTile
          picture={<img src={logo} alt="" />}
          label={tr('order_fast_service')}
          onClick={() => openOrderOf('service', campaign)}
        />
        {!isFundingHidden && (
          <ActionTile
            picture={<Icon name="sack-dollar" />}
            label={tr('order_funding')}
            onClick={() => openOrderOf('funding', campaign)}
          />
        )}
        <ActionTile picture={<img src={stc} alt="" />} label={tr('stc_order')} onClick={openStoreLocator} />
        {canReport && (
          <ActionTile
            picture={<Icon name="flag" color="danger" />}
            label={tr('report_campaign')}
            onClick={() => reportCampaign(campaign)}
          />
        )}
      </ActionTiles>
    </Section>
  );
});
