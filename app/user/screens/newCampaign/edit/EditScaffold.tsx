import { observer } from 'mobx-react-lite';
import { type ReactNode, useState } from 'react';
import type { OnProgress } from '#core/data/progress.ts';
import { tr } from '#core/localization/tr.ts';
import type { Campaign } from '#core/models/Campaign.ts';
import { useBackKey, useEntry, useForm } from '#core/navigation/EntryContext.ts';
import { FeedbackService } from '#core/services/FeedbackService.tsx';
import { save } from '#core/services/save.tsx';
import { BottomFooterButton } from '#core/widgets/buttons/BottomFooterButton.tsx';
import { BaseScaffold } from '#core/widgets/frames/BaseScaffold.tsx';

interface Props {
  campaign: Campaign;
  /** Whether picked files are still being compressed. */
  isPreparing: boolean;
  store: (progress: OnProgress) => Promise<unknown>;
  /** The parts of the advertisement, as `EditRow`s. */
  children: ReactNode;
}

/**
 * Screen that lists the parts of an advertisement for editing. If the advertisement is already stored, a button saves
 * the changes. A new advertisement is stored later, when the user publishes it.
 */
export const EditScaffold = observer(function EditScaffold({ campaign, isPreparing, store, children }: Props) {
  const screen = useEntry();
  useForm();
  const [original] = useState(() => campaign.copy());
  const isStored = campaign.id !== undefined;
  const saveEdits = () =>
    save(store, {
      onSaved: () =>
        FeedbackService.instance.showMessage({
          kind: 'done',
          title: tr('campaign_edited'),
          desc: tr('campaign_edited_message'),
          button: tr('back'),
          onButtonClick: () => screen.close(),
        }),
    });

  async function leave() {
    const wantsToStay = (isPreparing || hasEdits(campaign, original)) && (await askToStay(isPreparing));
    if (wantsToStay === false) screen.close();
    else if (wantsToStay && !isPreparing) saveEdits();
  }
  useBackKey(leave, isStored);

  return (
    <BaseScaffold
      title={tr('edit_campaigns_details')}
      cards
      footer={
        isStored && (
          <BottomFooterButton onClick={isPreparing ? undefined : saveEdits}>{tr('save_edits')}</BottomFooterButton>
        )
      }
    >
      {children}
    </BaseScaffold>
  );
});

/** Whether the user has edited anything. Checks picked files separately, because `changes()` ignores them. */
const hasEdits = (campaign: Campaign, original: Campaign) =>
  Object.keys(campaign.changes(original)).length > 0 ||
  [campaign, ...campaign.pages.flatMap(({ attributes }) => attributes)].some(
    ({ pickedFiles }) => pickedFiles.length > 0,
  );

/** Warns about unsaved changes. Offers to save them or, while files are still being compressed, to keep editing. */
const askToStay = (isPreparing: boolean) =>
  FeedbackService.instance.confirm({
    title: tr('edits_not_saved'),
    desc: isPreparing ? tr('compressing video') : undefined,
    yes: tr(isPreparing ? 'keep_editing' : 'save_edits'),
    no: tr('leave_without_saving'),
  });
