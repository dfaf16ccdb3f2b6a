import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import type { Campaign } from '#core/models/Campaign.ts';
import { openSheet } from '#core/navigation/navigation.ts';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import type { CampaignSharing } from '../sharing/CampaignSharing.ts';
import { QrSheet } from '../sharing/QrSheet.tsx';
import { qrPicture } from '../sharing/qrPicture.ts';
import { ActionTile, ActionTiles } from './ActionTile.tsx';
import { Section } from './Section.tsx';

interface Props {
  campaign: Campaign;
  sharing: CampaignSharing;
}

export const SharingSection = observer(function SharingSection({ campaign, sharing }: Props) {
  const code = qrPicture(campaign);
  return (
    <Section title={tr('share_campaign')}>
      <ActionTiles>
        {code && (
          <ActionTile
            picture={<Icon name="qrcode" size={48} color="title" />}
            label={tr('qr_code')}
            isLabelHidden
            onClick={() =>
              openSheet(<QrSheet picture={code} sharing={sharing} />, { height: '35rem', cornerRadius: '2.5rem' })
            }
          />
        )}
        <ActionTile picture={<Icon name="copy" />} label={tr('copy_link')} onClick={sharing.copyLink} />
        <ActionTile picture={<Icon name="share-nodes" />} label={tr('share_external')} onClick={sharing.shareLink} />
      </ActionTiles>
    </Section>
  );
});
