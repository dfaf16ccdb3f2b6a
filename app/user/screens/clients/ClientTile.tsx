import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import type { Client } from '#core/models/Client.ts';
import { colorVariable } from '#core/theme/AppColors.ts';
import { RoundedContainer } from '#core/widgets/frames/RoundedContainer.tsx';
import styles from './ClientTile.module.css';
import { importances } from './importances.ts';

/** Name, phone number and importance of a client. */
export const ClientTile = observer(function ClientTile({ client }: { client: Client }) {
  const { fullName = '', phoneNumber, clientImportance } = client;
  const importance = clientImportance && importances[clientImportance];
  const [initial = ''] = fullName.trim();

  return (
    <RoundedContainer className={styles.tile}>
      <span className={styles.initial} aria-hidden>
        {/* The isolated letter heh looks like the Arabic digit 5. A zero-width joiner gives it its initial form. */}
        {initial === 'ه' ? `${initial}\u200d` : initial}
      </span>
      <div className={styles.person}>
        <strong>
          <bdi>{fullName}</bdi>
        </strong>
        <p>
          <bdi dir="ltr">{phoneNumber}</bdi>
        </p>
      </div>
      <div className={styles.importance}>
        <p>{tr('importance')}</p>
        {importance && <strong style={{ color: colorVariable(importance.color) }}>{tr(importance.label)}</strong>}
      </div>
    </RoundedContainer>
  );
});
