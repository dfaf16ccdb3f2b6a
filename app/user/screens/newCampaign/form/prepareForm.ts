import { action } from 'mobx';
import type { AppUser } from '#core/models/AppUser.ts';
import type { Attributes } from '#core/models/Attributes.ts';
import type { Campaign } from '#core/models/Campaign.ts';
import type { Name } from '#core/models/Name.ts';
import { followAnswers, ofPlace, setAnswers, typedAnswer } from '#core/widgets/attributes/answers.ts';
import { settleAnswers } from './formRules.ts';

/**
 * Puts the fields in their order and fills in what is known by itself: of the place, of the advertiser, and from other
 * answers. As an action it makes no screen follow the answers that it looks at.
 */
export const prepareForm = action((campaign: Campaign, advertiser: AppUser | undefined) => {
  for (const page of campaign.pages) {
    page.attributes = page.attributes.toSorted((one, other) => one.arrangeOfItemInAdd - other.arrangeOfItemInAdd);
    for (const attribute of page.attributes) {
      followAnswers(attribute);
      const place = ofPlace(campaign, attribute);
      if (attribute.parameterKey === 'licence_id' && advertiser?.profileType === 'user') attribute.isRequired = false;
      // Of a place without a name, an advertisement that is stored keeps the one it has.
      if (attribute.isFromMap && (place.length > 0 || !campaign.id)) setAnswers(attribute, { values: place });
      else if (!attribute.answer) setAnswers(attribute, { values: ofAdvertiser(advertiser, attribute) });
    }
    settleAnswers(page);
  }
});

function ofAdvertiser(advertiser: AppUser | undefined, { parameterKey }: Attributes): Name[] {
  if (parameterKey === 'publisherName') return typedAnswer(advertiser?.fullName ?? '');
  if (parameterKey === 'phone_number') return typedAnswer(advertiser?.phoneNumber ?? '');
  if (parameterKey === 'licence_id') return typedAnswer(advertiser?.licenceId ?? '');
  return [];
}
