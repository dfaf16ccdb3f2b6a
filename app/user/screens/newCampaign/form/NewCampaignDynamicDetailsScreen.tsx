import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import type { Attributes } from '#core/models/Attributes.ts';
import type { Campaign } from '#core/models/Campaign.ts';
import { useBackKey, useEntry } from '#core/navigation/EntryContext.ts';
import { navigateTo } from '#core/navigation/navigation.ts';
import { FeedbackService } from '#core/services/FeedbackService.tsx';
import { attributeItem } from '#core/widgets/attributes/attributeItem.tsx';
import { addMedia } from '#core/widgets/attributes/mediaAnswers.ts';
import { BottomFooterButton } from '#core/widgets/buttons/BottomFooterButton.tsx';
import { BaseScaffold } from '#core/widgets/frames/BaseScaffold.tsx';
import { useStateObject } from '#core/widgets/useStateObject.ts';
import { suggestPhoto } from '../media/suggestPhoto.tsx';
import { isAsked, isCalculated } from './formRules.ts';
import { NewCampaignDynamicDetailsScreenProvider } from './NewCampaignDynamicDetailsScreenProvider.ts';
import { NewDynamicCampaignPreviewScreen } from './NewDynamicCampaignPreviewScreen.tsx';

interface Props {
  campaign: Campaign;
  /** Whether to edit only the current page instead of the whole form. */
  editMode: boolean;
}

/** Shows the pages of the category's form one after the other. After the last page, the preview opens. */
export const NewCampaignDynamicDetailsScreen = observer(function NewCampaignDynamicDetailsScreen({
  campaign,
  editMode,
}: Props) {
  const form = useStateObject(() => new NewCampaignDynamicDetailsScreenProvider(campaign, editMode));
  const { page } = form;
  const screen = useEntry();
  async function leaveEdit() {
    if (form.newlyUnanswered.length > 0) {
      if ((await askToFillIn(form.newlyUnanswered)) !== false) return;
      form.restoreMissing();
    }
    screen.close();
  }
  useBackKey(editMode ? leaveEdit : () => form.changePage(-1), editMode || form.pageIndex > 0);

  const openNextPage = () =>
    form.isLast ? void navigateTo(<NewDynamicCampaignPreviewScreen campaign={campaign} />) : form.changePage(1);
  const goNext = () => {
    const { emptyMedia } = form;
    if (emptyMedia) suggestPhoto({ onChoose: () => addMedia(emptyMedia), onSkip: openNextPage });
    else openNextPage();
  };

  return (
    // The key resets the scroll position on each page.
    <BaseScaffold
      key={form.pageIndex}
      title={tr(page.name?.localized ?? '')}
      cards
      footer={!editMode && <NextButton form={form} onClick={goNext} />}
    >
      {page.attributes.map((attribute) => (
        <Field key={attribute.key} form={form} attribute={attribute} />
      ))}
    </BaseScaffold>
  );
});

/**
 * Asks the user to fill in the missing fields. Returns false if they choose to restore the previous answers instead.
 */
const askToFillIn = (missing: Attributes[]) =>
  FeedbackService.instance.confirm({
    title: tr('empty_fields'),
    desc: missing.map(({ title }) => tr(title?.localized ?? '')).join(' - '),
    no: tr('leave_as_before'),
  });

interface FormProps {
  form: NewCampaignDynamicDetailsScreenProvider;
}

/** A separate observer, so that typing re-renders only the fields that depend on the answer, not the whole page. */
const Field = observer(function Field({ form, attribute }: FormProps & { attribute: Attributes }) {
  const { page, isEdit } = form;
  if (!isAsked(page, attribute, { isEdit })) return null;
  return attributeItem(attribute, 'form', { readOnly: isCalculated(page, attribute) });
});

const NextButton = observer(function NextButton({ form, onClick }: FormProps & { onClick: () => void }) {
  return <BottomFooterButton onClick={form.canContinue ? onClick : undefined}>{tr('next')}</BottomFooterButton>;
});
