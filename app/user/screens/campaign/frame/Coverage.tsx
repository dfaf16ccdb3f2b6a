import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import mobily from '#core/theme/art/stand-ins/mobily.svg';
import stc from '#core/theme/art/stand-ins/stc.svg';
import zain from '#core/theme/art/stand-ins/zain.svg';
import styles from './Coverage.module.css';
import { FactRow } from './FactRow.tsx';

const logos = { stc, mobily, zain };
const isKnown = (name: string): name is keyof typeof logos => Object.hasOwn(logos, name);

/** Logos of the mobile networks that cover the property. Names are case-insensitive, and unknown ones are ignored. */
export const Coverage = observer(function Coverage({ networks }: { networks: readonly string[] }) {
  return (
    <FactRow label={tr('coverage')}>
      {networks.length === 0 ? (
        tr('coverage_not_stated')
      ) : (
        <span className={styles.logos}>
          {networks
            .map((name) => name.toLowerCase())
            .filter(isKnown)
            .map((name) => (
              <img key={name} src={logos[name]} alt={tr(name)} />
            ))}
        </span>
      )}
    </FactRow>
  );
});
