// Title deeds that owners have submitted to have their property verified.

import { faFileSignature } from '@fortawesome/free-solid-svg-icons/faFileSignature';
import type { StoredMap } from '#wire/values.ts';
import { createDecisionSection } from '../createDecisionSection.tsx';
import { updateAndNotify } from '../updateAndNotify.ts';
import { getAdvertiser } from './campaigns.ts';

const isWaiting = (campaign: StoredMap) =>
  Boolean(campaign.verified_building_instrument_number) && campaign.verified_building_is_confirmed !== true;

export const titleDeeds = createDecisionSection({
  name: 'title-deeds',
  title: { ar: 'الصكوك', en: 'Title deeds' },
  icon: faFileSignature,
  collection: 'campaigns',
  order: { key: 'last_edit_date_time', descending: true },
  views: [
    {
      title: { ar: 'بانتظار التحقق', en: 'Awaiting verification' },
      notTrue: 'verified_building_is_confirmed',
      where: `data->>'verified_building_instrument_number' <> ''`,
    },
    { title: { ar: 'الموثقة', en: 'Verified' }, equals: { verified_building_is_confirmed: true } },
  ],
  pictureField: 'verified_building_instrument_image_url',
  fields: [
    { key: 'campaign_number', label: { ar: 'الإعلان', en: 'Ad' } },
    { key: 'verified_building_instrument_number', label: { ar: 'رقم الصك', en: 'Deed number' } },
    { key: 'verified_building_identity_number', label: { ar: 'رقم الهوية', en: 'ID number' } },
  ],
  choices: [
    {
      name: 'confirm',
      label: { ar: 'توثيق', en: 'Verify' },
      isAvailable: isWaiting,
      decide: updateAndNotify(
        getAdvertiser,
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
      isDestructive: true,
      isAvailable: isWaiting,
      // Removes the deed's number, so that the owner can submit the deed again.
      decide: updateAndNotify(
        getAdvertiser,
        { verified_building_instrument_number: null },
        {
          title: { ar: 'تعذّر توثيق عقارك', en: 'Your property could not be verified' },
          body: { ar: 'راجع بيانات الصك وأرسلها مرة أخرى.', en: 'Check the title deed details and send them again.' },
        },
      ),
    },
  ],
});
