import { action } from 'mobx';
import type { AppUser } from '#core/models/AppUser.ts';
import type { Attributes } from '#core/models/Attributes.ts';
import type { Campaign } from '#core/models/Campaign.ts';
import type { Name } from '#core/models/Name.ts';
import { answerFromLocation, makeAnswersObservable, setAnswers, textAnswer } from '#core/widgets/attributes/answers.ts';
import { updateDependentAnswers } from './formRules.ts';

/**
 * Sorts the fields of the form and fills in answers that are known from the location, the advertiser or other answers.
 *
 * A MobX action, so that a component that calls this while rendering does not render again after each answer.
 */
export const prepareForm = action((campaign: Campaign, advertiser: AppUser | undefined) => {
  for (const page of campaign.pages) {
    page.attributes = page.attributes.toSorted((one, other) => one.arrangeOfItemInAdd - other.arrangeOfItemInAdd);
    for (const attribute of page.attributes) {
      makeAnswersObservable(attribute);
      if (attribute.parameterKey === 'licence_id' && advertiser?.profileType === 'user') attribute.isRequired = false;
      prefill(attribute, campaign, advertiser);
    }
    updateDependentAnswers(page);
  }
});

function prefill(attribute: Attributes, campaign: Campaign, advertiser: AppUser | undefined): void {
  const placeAnswers = answerFromLocation(campaign, attribute);
  // If the location has no name, clear the answer of a new advertisement, because it may belong to a previous location.
  // Stored advertisements keep their answer, because their location can't change.
  const isFromLocation = attribute.isFromMap && (placeAnswers.length > 0 || !campaign.id);
  if (isFromLocation) setAnswers(attribute, { values: placeAnswers });
  else if (!attribute.answer) setAnswers(attribute, { values: answersFromAccount(advertiser, attribute) });
}

function answersFromAccount(advertiser: AppUser | undefined, { parameterKey }: Attributes): Name[] {
  if (parameterKey === 'publisherName') return textAnswer(advertiser?.fullName ?? '');
  if (parameterKey === 'phone_number') return textAnswer(advertiser?.phoneNumber ?? '');
  if (parameterKey === 'licence_id') return textAnswer(advertiser?.licenceId ?? '');
  return [];
}
