import { AppUser } from '../../models/AppUser.ts';
import { AdvertiserInfoItem } from './AdvertiserInfoItem.tsx';

const advertiser = new AppUser({
  uid: 'seedUser02',
  fullName: 'مؤسسة الأفق الواسع لإدارة الأملاك والتسويق العقاري في المنطقة الشرقية',
  nafazUserId: 'verified',
});

export const OnACampaign = () => <AdvertiserInfoItem advertiser={advertiser} campaignId="listing701" />;
export const OnTheirPage = () => <AdvertiserInfoItem advertiser={advertiser} inProfileScreen />;
