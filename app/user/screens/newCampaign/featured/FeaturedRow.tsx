import { observer } from 'mobx-react-lite';
import { useId } from 'react';
import { tr } from '#core/localization/tr.ts';
import { RoundedContainer } from '#core/widgets/frames/RoundedContainer.tsx';
import { CustomSwitchButton } from '#core/widgets/toggles/CustomSwitchButton.tsx';
import styles from './FeaturedRow.module.css';

/** The wish to have an advertisement featured. */
export const FeaturedRow = observer(function FeaturedRow({
  value,
  onChange,
}: {
  value: boolean;
  onChange: (value: boolean) => void;
}) {
  const id = useId();
  return (
    <RoundedContainer className={styles.row}>
      <label htmlFor={id}>{tr('make_campaign_special_in_app')}</label>
      <CustomSwitchButton id={id} value={value} onChange={onChange} className={styles.switch} size={48} />
    </RoundedContainer>
  );
});
