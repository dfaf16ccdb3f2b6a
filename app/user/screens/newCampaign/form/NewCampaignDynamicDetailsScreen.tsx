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
import { adviseAPhoto } from '../media/adviseAPhoto.tsx';
import { isAsked, isWorkedOut } from './formRules.ts';
import { NewCampaignDynamicDetailsScreenProvider } from './NewCampaignDynamicDetailsScreenProvider.ts';
import { NewDynamicCampaignPreviewScreen } from './NewDynamicCampaignPreviewScreen.tsx';

interface Props {
  campaign: Campaign;
  /** Only the campaign's current page, for what is filled in already. */
  editMode: boolean;
}

/** The form of a category, page by page, up to the preview. */
export const NewCampaignDynamicDetailsScreen = observer(function NewCampaignDynamicDetailsScreen({
  campaign,
  editMode,
}: Props) {
  const form = useStateObject(() => new NewCampaignDynamicDetailsScreenProvider(campaign, editMode));
  const { page } = form;
  const screen = useEntry();
  async function leaveEdit() {
    if (form.missing.length > 0) {
      if ((await askToFillIn(form.missing)) !== false) return;
      form.restoreMissing();
    }
    screen.close();
  }
  useBackKey(editMode ? leaveEdit : () => form.turn(-1), editMode || form.place > 0);

  const goOn = () =>
    form.isLast ? void navigateTo(<NewDynamicCampaignPreviewScreen campaign={campaign} />) : form.turn(1);
  const goNext = () => {
    const { emptyMedia } = form;
    if (emptyMedia) adviseAPhoto({ choose: () => addMedia(emptyMedia), goOn });
    else goOn();
  };

  return (
    // Each page begins at its top.
    <BaseScaffold
      key={form.place}
      title={tr(page.name?.shown ?? '')}
      cards
      footer={!editMode && <NextButton form={form} onClick={goNext} />}
    >
      {page.attributes.map((attribute) => (
        <Field key={attribute.key} form={form} attribute={attribute} />
      ))}
    </BaseScaffold>
  );
});

/** Answers false when the person would rather leave it as it was. */
const askToFillIn = (missing: Attributes[]) =>
  FeedbackService.instance.ask({
    title: tr('empty_fields'),
    desc: missing.map(({ title }) => tr(title?.shown ?? '')).join(' - '),
    no: tr('leave_as_before'),
  });

interface PartProps {
  form: NewCampaignDynamicDetailsScreenProvider;
}

/** Each follows the answers that it hangs on by itself: the page stays as it is while somebody types. */
const Field = observer(function Field({ form, attribute }: PartProps & { attribute: Attributes }) {
  const { page, isEdit } = form;
  if (!isAsked(page, attribute, { isEdit })) return null;
  return attributeItem(attribute, 'form', { readOnly: isWorkedOut(page, attribute) });
});

const NextButton = observer(function NextButton({ form, onClick }: PartProps & { onClick: () => void }) {
  return <BottomFooterButton onClick={form.canGoOn ? onClick : undefined}>{tr('next')}</BottomFooterButton>;
});
