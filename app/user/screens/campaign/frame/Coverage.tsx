import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import mobily from '#core/theme/art/stand-ins/mobily.svg';
import stc from '#core/theme/art/stand-ins/stc.svg';
import zain from '#core/theme/art/stand-ins/zain.svg';
import styles from './Coverage.module.css';
import { FactRow } from './FactRow.tsx';

const signs = { stc, mobily, zain };
const isKnown = (name: string): name is keyof typeof signs => Object.hasOwn(signs, name);

/** The mobile networks that reach the property, by their names in any case. One without a sign does not show. */
export const Coverage = observer(function Coverage({ networks }: { networks: readonly string[] }) {
  return (
    <FactRow label={tr('coverage')}>
      {networks.length === 0 ? (
        tr('coverage_not_stated')
      ) : (
        <span className={styles.signs}>
          {networks
            .map((name) => name.toLowerCase())
            .filter(isKnown)
            .map((name) => (
              <img key={name} src={signs[name]} alt={tr(name)} />
            ))}
        </span>
      )}
    </FactRow>
  );
});
