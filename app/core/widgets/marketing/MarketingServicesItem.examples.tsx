import { MarketingServicesItem } from './MarketingServicesItem.tsx';

export const Invitation = () => <MarketingServicesItem phoneNumber="+966110000000" />;
