import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { appVersion } from '#platform/app.ts';
import { language } from '../../localization/language.ts';
import { tr } from '../../localization/tr.ts';
import { DynamicLinkService } from '../../services/DynamicLinkService.ts';
import { AsyncView } from '../../widgets/AsyncView.tsx';
import { ButtonFrame } from '../../widgets/buttons/ButtonFrame.tsx';
import { BaseScaffold } from '../../widgets/frames/BaseScaffold.tsx';
import { Card } from '../../widgets/frames/Card.tsx';
import { SettingsItem } from '../../widgets/frames/SettingsItem.tsx';
import { Icon } from '../../widgets/icons/Icon.tsx';
import { useStateObject } from '../../widgets/useStateObject.ts';
import { WhoAreScreenProvider } from './WhoAreScreenProvider.ts';
import styles from './WhoWeAreScreen.module.css';

export const WhoWeAreScreen = observer(function WhoWeAreScreen() {
  const state = useStateObject(() => new WhoAreScreenProvider());
  return (
    <BaseScaffold title={tr('who_are')} cards>
      <AsyncView data={state.about}>
        {({ description, pages, handle, email, vatNumber }) => (
          <Card className={styles.about}>
            <h2>{tr('about_vorlen')}</h2>
            <p className={styles.description}>{description[language.code]}</p>

            <h2>{tr('our_pages')}</h2>
            <div className={styles.networks}>
              <bdi dir="ltr">{handle}</bdi>
              {pages.map(({ network, address }) => (
                <ButtonFrame
                  key={network}
                  aria-label={network}
                  onClick={() => DynamicLinkService.instance.launchURL(address)}
                >
                  <Icon name={`brands/${network}`} size={22} color="title" />
                </ButtonFrame>
              ))}
            </div>
            <p className={styles.hint}>{tr('our_pages_click')}</p>
            <hr />

            <SettingsItem
              title={tr('share_app')}
              trailing={<Icon name="chevron-right" color="hint" size={12} directional />}
              onTap={() => state.share()}
            />
            <SettingsItem
              title={tr('email')}
              trailing={<bdi className={styles.email}>{email}</bdi>}
              onTap={() => state.copyEmail()}
            />
            <InfoRow title={tr('app_version')}>{appVersion}</InfoRow>
            <InfoRow title={tr('VATNum')}>{vatNumber}</InfoRow>
          </Card>
        )}
      </AsyncView>
    </BaseScaffold>
  );
});

function InfoRow({ title, children }: { title: string; children: ReactNode }) {
  return (
    <div className={styles.fact}>
      <span>{title}</span>
      <bdi>{children}</bdi>
    </div>
  );
}
