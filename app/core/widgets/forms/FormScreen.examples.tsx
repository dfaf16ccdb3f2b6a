import { makeAutoObservable, observableRef } from 'mobx';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { shortDate } from '../../localization/dates.ts';
import { tr } from '../../localization/tr.ts';
import type { PickedFile } from '../../models/PickedFile.ts';
import { useEntry } from '../../navigation/EntryContext.ts';
import { navigateTo } from '../../navigation/navigation.ts';
import { UnfilledButton } from '../buttons/UnfilledButton.tsx';
import { Card } from '../frames/Card.tsx';
import { AmountRow } from './AmountRow.tsx';
import { ChoiceRow } from './ChoiceRow.tsx';
import { CounterRow } from './CounterRow.tsx';
import { DateRow } from './DateRow.tsx';
import { DropDownRow } from './DropDownRow.tsx';
import { FilesRow } from './FilesRow.tsx';
import { FormScreen } from './FormScreen.tsx';
import { PictureRow } from './PictureRow.tsx';
import { PlaceRow } from './PlaceRow.tsx';
import { SwitchRow } from './SwitchRow.tsx';
import { DigitsRow, LongTextRow, TextRow } from './TextRow.tsx';

class Answers {
  name = '';
  identity = '';
  notes = '';
  city: string | undefined;
  salary: number | undefined;
  age = 0;
  status: 'single' | 'married' | undefined;
  isFirst = false;
  start: Date | undefined;
  place: string | undefined;
  files: PickedFile[] = [];
  picture: PickedFile | undefined;

  constructor() {
    makeAutoObservable(this, { files: observableRef, picture: observableRef, start: observableRef });
  }

  get isComplete() {
    const { name, identity, salary, age, status, city, start, place, files, picture } = this;
    return Boolean(
      name && identity.length === 10 && salary && age && status && city && start && place && files[0] && picture,
    );
  }

  pickStart = () => {
    this.start = new Date(2026, 0, 31);
  };

  pickPlace = () => {
    this.place = 'King Fahd Road, Al Olaya, Riyadh 12211';
  };
}

const drawing =
  '<svg xmlns="http://www.w3.org/2000/svg" width="320" height="200"><rect width="320" height="200" fill="#69c"/></svg>';
const pickPicture = async () => new File([drawing], 'drawing.svg', { type: 'image/svg+xml' });
const pickFiles = async () => [await pickPicture(), new File(['plan'], 'plan.pdf', { type: 'application/pdf' })];

/** All fields except the notes are required. */
const AllRows = observer(() => {
  const screen = useEntry();
  const [answers] = useState(() => new Answers());
  return (
    <FormScreen
      title={tr('order_funding')}
      submitLabel={tr('send')}
      canSend={answers.isComplete}
      onSubmit={screen.close}
    >
      <TextRow
        model={answers}
        name="name"
        label="full_name_three"
        hint="type_here_full_name_three"
        autoComplete="name"
      />
      <Card title={tr('user_info')}>
        <DigitsRow model={answers} name="identity" label="cooperation_identity_number" minLength={10} maxLength={10} />
        <LongTextRow model={answers} name="notes" required={false} label="notes" hint="notes_hint" rows={2} />
      </Card>
      <AmountRow model={answers} name="salary" label="net_salary" hint="type_here_net_salary" />
      <CounterRow model={answers} name="age" label="ads_period" note="period_in_days" />
      <ChoiceRow
        model={answers}
        name="status"
        label="SocialStatus"
        choices={[
          ['single', 'single'],
          ['married', 'married'],
        ]}
      />
      <DropDownRow
        model={answers}
        name="city"
        label="the_city"
        choices={[
          { value: 'riyadh', label: 'الرياض' },
          { value: 'jeddah', label: 'جدة' },
        ]}
      />
      <SwitchRow model={answers} name="isFirst">
        {tr('is_your_first_building')}
      </SwitchRow>
      <DateRow
        label="start_contract_date"
        note="date_ad"
        hint="choose_start_work_date"
        value={answers.start && shortDate(answers.start)}
        onClick={answers.pickStart}
      />
      <PlaceRow label="ads_location" hint="add_ads_on_map" value={answers.place} onClick={answers.pickPlace} />
      <FilesRow model={answers} name="files" prompt="client_pick_file" pickFiles={pickFiles} />
      <PictureRow model={answers} name="picture" prompt="upload_identity_image" pickPicture={pickPicture} />
    </FormScreen>
  );
});

export const DisabledUntilComplete = observer(() => (
  <UnfilledButton onClick={() => navigateTo(<AllRows />)}>{tr('order_funding')}</UnfilledButton>
));

const Request = observer(() => {
  const screen = useEntry();
  const [answers] = useState(() => new Answers());
  const nameError = answers.name ? undefined : tr('field_not_empty');
  const pictureError = answers.picture ? undefined : tr('upload_identity_image_empty');
  const send = () => nameError || pictureError || screen.close();
  return (
    <FormScreen title={tr('activate account')} submitLabel={tr('send')} onSubmit={send}>
      <TextRow model={answers} name="name" label="full_name_three" error={nameError} />
      <PictureRow
        model={answers}
        name="picture"
        prompt="upload_identity_image"
        pickPicture={pickPicture}
        error={pictureError}
      />
    </FormScreen>
  );
});

export const ScrollsToFirstError = observer(() => (
  <UnfilledButton onClick={() => navigateTo(<Request />)}>{tr('activate account')}</UnfilledButton>
));
