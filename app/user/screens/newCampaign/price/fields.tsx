import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import { RoundedTextField, type RoundedTextFieldProps } from '#core/widgets/forms/RoundedTextField.tsx';
import { RoundedContainer } from '#core/widgets/frames/RoundedContainer.tsx';
import styles from './fields.module.css';
import type { NewCampaignPriceScreenProvider } from './NewCampaignPriceScreenProvider.ts';

interface Props {
  step: NewCampaignPriceScreenProvider;
}

/** Takes digits, and counts how many there are. */
export const NumberField = ({ value, maxLength, ...field }: RoundedTextFieldProps & { maxLength: number }) => (
  <RoundedTextField
    inputMode="numeric"
    digitsOnly
    {...field}
    value={value}
    maxLength={maxLength}
    trailing={
      <small className={styles.count}>
        {value.length}/{maxLength}
      </small>
    }
  />
);

export const AreaField = observer(function AreaField({ step }: Props) {
  return (
    <RoundedContainer className={styles.card}>
      <NumberField
        label={tr('area')}
        placeholder={tr('type_here_area')}
        thousands
        maxLength={9}
        value={step.texts.area}
        onChange={(text) => step.type('area', text)}
        error={step.areaError}
      />
    </RoundedContainer>
  );
});

export const PhoneField = observer(function PhoneField({ step }: Props) {
  return (
    <RoundedContainer className={styles.card}>
      <NumberField
        label={tr('phone_num')}
        placeholder={tr('type_here_phone_number')}
        phone="international"
        maxLength={12}
        value={step.texts.phone}
        onChange={(text) => step.type('phone', text)}
      />
    </RoundedContainer>
  );
});
