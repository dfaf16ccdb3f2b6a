import { observer } from 'mobx-react-lite';
import { isOwnAddress, reloadApp } from '#platform/app.ts';
import { tr } from '../../localization/tr.ts';
import { Heading } from '../../navigation/Heading.tsx';
import { DynamicLinkService } from '../../services/DynamicLinkService.ts';
import picture from '../../theme/art/states/update.svg';
import { FilledButton } from '../../widgets/buttons/FilledButton.tsx';
import { Gate } from './Gate.tsx';
import styles from './UpdateScreen.module.css';

interface Props {
  targetVersion: string;
  monthName?: string | undefined;
  /** If absent, the update button is disabled. */
  storeUrl?: string | undefined;
}

/** Shown instead of the app when the build is too old. */
export const UpdateScreen = observer(function UpdateScreen({ targetVersion, monthName, storeUrl }: Props) {
  const update = (store: string) => (isOwnAddress(store) ? reloadApp() : DynamicLinkService.instance.launchURL(store));
  const month = monthName ? `${tr('month')} ${monthName}` : tr('this') + tr('month');
  return (
    <Gate>
      <img className={styles.picture} src={picture} alt="" />
      <Heading className={styles.title}>{tr('new_version')}</Heading>
      <p>
        {`${tr('update')} ${month} ${tr('for_version')}`}
        <bdi>{targetVersion}</bdi> <br />
        {tr('update_message')}
      </p>
      <FilledButton className={styles.button} textSize={26} onClick={storeUrl ? () => update(storeUrl) : undefined}>
        {tr('update')}
      </FilledButton>
    </Gate>
  );
});
