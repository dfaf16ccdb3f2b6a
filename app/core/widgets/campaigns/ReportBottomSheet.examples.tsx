import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { openSheet } from '../../navigation/navigation.ts';
import { UnfilledButton } from '../buttons/UnfilledButton.tsx';
import { ReportBottomSheet } from './ReportBottomSheet.tsx';

/** Reports an advertisement from the seed data. Each user can report it only once. */
export const OfAStoredCampaign = observer(() => (
  <UnfilledButton onClick={() => openSheet(<ReportBottomSheet campaignId="listing709" />)}>
    {tr('report_campaign')}
  </UnfilledButton>
));
