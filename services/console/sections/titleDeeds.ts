// Title deeds that owners have sent in to have their property verified.

import { faFileSignature } from '@fortawesome/free-solid-svg-icons/faFileSignature';
import type { StoredMap } from '#wire/values.ts';
import { decided } from '../decided.ts';
import { decisions } from '../decisions.tsx';
import { advertiser } from './campaigns.ts';

const isWaiting = (campaign: StoredMap) =>
  Boolean(campaign.verified_building_instrument_number) && campaign.verified_building_is_confirmed !== true;

export const titleDeeds = decisions({
  name: 'title-deeds',
  title: { ar: 'الصكوك', en: 'Title deeds' },
  icon: faFileSignature,
  collection: 'campaigns',
  order: { key: 'last_edit_date_time', descending: true },
  views: [
    {
      title: { ar: 'بانتظار التحقق', en: 'Awaiting verification' },
      isNot: 'verified_building_is_confirmed',
      where: `data->>'verified_building_instrument_number' <> ''`,
    },
    { title: { ar: 'الموثقة', en: 'Verified' }, holds: { verified_building_is_confirmed: true } },
  ],
  picture: 'verified_building_instrument_image_url',
  facts: [
    { key: 'campaign_number', label: { ar: 'الإعلان', en: 'Ad' } },
    { key: 'verified_building_instrument_number', label: { ar: 'رقم الصك', en: 'Deed number' } },
    { key: 'verified_building_identity_number', label: { ar: 'رقم الهوية', en: 'ID number' } },
  ],
  choices: [
    {
      name: 'confirm',
      label: { ar: 'توثيق', en: 'Verify' },
      fits: isWaiting,
      decide: decided(
        advertiser,
        { verified_building_is_confirmed: true },
        {
          title: { ar: 'تم توثيق عقارك', en: 'Your property has been verified' },
          body: { ar: 'تظهر علامة التوثيق على إعلانك.', en: 'Your ad now shows the verified badge.' },
        },
      ),
    },
    {
      name: 'refuse',
      label: { ar: 'رفض', en: 'Reject' },
      isHarsh: true,
      fits: isWaiting,
      // Removes the number, so that the owner can send the deed again.
      decide: decided(
        advertiser,
        { verified_building_instrument_number: null },
        {
          title: { ar: 'تعذّر توثيق عقارك', en: 'Your property could not be verified' },
          body: { ar: 'راجع بيانات الصك وأرسلها مرة أخرى.', en: 'Check the title deed details and send them again.' },
        },
      ),
    },
  ],
});
