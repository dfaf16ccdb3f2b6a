import { observer } from 'mobx-react-lite';
import type { TextKey } from '#core/localization/texts/keys.ts';
import { tr } from '#core/localization/tr.ts';
import type { Campaign } from '#core/models/Campaign.ts';
import { ChoicesButtonsPicker } from '#core/widgets/choices/ChoicesButtonsPicker.tsx';
import { RoundedTextArea } from '#core/widgets/forms/RoundedTextArea.tsx';
import { RoundedTextField } from '#core/widgets/forms/RoundedTextField.tsx';
import { SwitchRow } from '#core/widgets/forms/SwitchRow.tsx';
import { RoundedContainer } from '#core/widgets/frames/RoundedContainer.tsx';
import { asksForDistrictPrice, asksForHousingType } from '../features.ts';
import { Agreement } from './Agreement.tsx';
import styles from './fields.module.css';
import { AreaField, NumberField, PhoneField } from './fields.tsx';
import type { NewCampaignPriceScreenProvider } from './NewCampaignPriceScreenProvider.ts';

interface Props {
  step: NewCampaignPriceScreenProvider;
  campaign: Campaign;
}

/** All that is asked before an advertisement is published. */
export const FullForm = observer(function FullForm({ step, campaign }: Props) {
  const { texts } = step;
  return (
    <>
      <AreaField step={step} />
      <RoundedContainer className={styles.card}>
        <PriceField
          name="price"
          label="the_price"
          placeholder="type_here_building_price"
          stored={campaign.price}
          step={step}
        />
        {asksForDistrictPrice(campaign) && (
          <PriceField
            name="districtPrice"
            label="district_price"
            placeholder="adding_district_price"
            stored={campaign.districtPrice}
            step={step}
          />
        )}
      </RoundedContainer>
      <Line name="publisherName" label="publisherName" placeholder="typeHerePublisherName" step={step} />
      <Line name="licenceId" label="licenceID" placeholder="typeHereLicenceID" step={step} />
      <Line name="plannedNum" label="plannedNum" placeholder="enterHerePlannedNum" step={step} />
      <PhoneField step={step} />
      <RoundedContainer className={styles.card}>
        <RoundedTextArea
          label={tr('description')}
          placeholder={tr('type_here_building_more_details')}
          value={texts.description}
          onChange={(text) => step.type('description', text)}
        />
      </RoundedContainer>
      <RoundedContainer className={styles.card}>
        <RoundedTextArea
          label={tr('Rights and obligations over real estate not documented in the real estate document')}
          rows={2}
          value={texts.rights}
          onChange={(text) => step.type('rights', text)}
        />
      </RoundedContainer>
      <RoundedContainer className={styles.card}>
        <RoundedTextArea
          label={tr('Other information that may affect the property?')}
          rows={2}
          value={texts.info}
          onChange={(text) => step.type('info', text)}
        />
      </RoundedContainer>
      <SwitchRow of={step} name="isRestrictions">
        {tr('A lien or restrictions that limit the use of the property ?')}
      </SwitchRow>
      <SwitchRow of={step} name="codeMatching">
        {tr('Saudi building code matching')}
      </SwitchRow>
      {asksForHousingType(campaign) && (
        <RoundedContainer className={styles.card}>
          <h2>{tr('SocialStatus')}</h2>
          <ChoicesButtonsPicker
            choices={(['single', 'married'] as const).map((value) => ({ value, label: tr(value) }))}
            value={step.relationShip}
            onChange={step.setRelationShip}
          />
        </RoundedContainer>
      )}
      <RoundedContainer className={styles.card}>
        <h2>{tr('campaign_ownership')}</h2>
        <ChoicesButtonsPicker
          choices={(['owner', 'intermediary'] as const).map((value) => ({ value, label: tr(value) }))}
          value={step.ownership}
          onChange={step.setOwnership}
        />
      </RoundedContainer>
      <Agreement step={step} />
    </>
  );
});

interface FieldProps<Name> {
  name: Name;
  label: TextKey;
  placeholder: TextKey;
  step: NewCampaignPriceScreenProvider;
}

/** Prices are whole, but one that was stored with a fraction keeps it. */
const PriceField = observer(function PriceField({
  name,
  label,
  placeholder,
  stored = 0,
  step,
}: FieldProps<'price' | 'districtPrice'> & { stored: number | undefined }) {
  return (
    <NumberField
      label={tr(label)}
      placeholder={tr(placeholder)}
      thousands
      inputMode={Number.isInteger(stored) ? 'numeric' : 'decimal'}
      maxLength={13}
      value={step.texts[name]}
      onChange={(text) => step.type(name, text)}
      error={name === 'price' ? step.priceError : undefined}
    />
  );
});

const Line = observer(function Line({
  name,
  label,
  placeholder,
  step,
}: FieldProps<'publisherName' | 'licenceId' | 'plannedNum'>) {
  return (
    <RoundedContainer className={styles.card}>
      <RoundedTextField
        label={tr(label)}
        placeholder={tr(placeholder)}
        value={step.texts[name]}
        onChange={(text) => step.type(name, text)}
      />
    </RoundedContainer>
  );
});
