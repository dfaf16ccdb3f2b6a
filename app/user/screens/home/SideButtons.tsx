import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import { navigateNamed } from '#core/navigation/navigation.ts';
import logo from '#core/theme/art/logo/logo.svg';
import country from '#core/theme/art/states/saudi-map.svg';
import countryActive from '#core/theme/art/states/saudi-map-active.svg';
import { RoundButton } from '#core/widgets/buttons/RoundButton.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import { Spinner } from '#core/widgets/Spinner.tsx';
import type { Tutorial } from '../../tutorial/Tutorial.ts';
import type { HomeScreenProvider } from './HomeScreenProvider.ts';
import styles from './SideButtons.module.css';

interface Props {
  home: HomeScreenProvider;
}

export const StartButtons = observer(function StartButtons({ home, tutorial }: Props & { tutorial: Tutorial }) {
  const { camera, regions } = home;
  return (
    <div className={styles.start}>
      <RoundButton
        ref={(button) => {
          tutorial.logoButton = button;
        }}
        className={styles.logo}
        label={tr('account_connect_us')}
        onClick={() => navigateNamed('/ContactUsScreen')}
      >
        <img src={logo} alt="" />
      </RoundButton>
      <RoundButton
        label={tr('regions_view')}
        isOn={regions.isRegionsView}
        busy={regions.isLoading}
        onClick={regions.regionsButtonEnabled ? home.showRegions : undefined}
      >
        <img src={regions.isRegionsView ? countryActive : country} alt="" />
      </RoundButton>
      <RoundButton label={tr('my_location')} isOn={camera.focus !== undefined} onClick={home.showUserLocation}>
        {/* The button stays enabled, because the user may have ignored the permission prompt. Another tap asks again. */}
        {home.isFindingUser ? <Spinner className={styles.finding} /> : <Icon name="location-dot" size={17} />}
      </RoundButton>
    </div>
  );
});

export const EndButtons = observer(function EndButtons({ home }: Props) {
  const { drawing, regions } = home;
  const isDrawing = drawing.state !== 'off';
  return (
    <div className={styles.end}>
      {!regions.isRegionsView && (
        <RoundButton label={tr('draw_area')} isOn={isDrawing} onClick={drawing.drawPolygonArea}>
          <Icon name={isDrawing ? 'xmark' : 'hand-pointer'} size={17} />
        </RoundButton>
      )}
      <RoundButton label={tr('satellite_map')} isOn={home.isHybridMap} onClick={home.changeGoogleStyle}>
        <Icon name="earth-africa" size={17} />
      </RoundButton>
      <RoundButton label={tr('show_as_list')} isUnavailable={!home.canGoToList} onClick={home.goToList}>
        <Icon name="list" size={17} />
      </RoundButton>
    </div>
  );
});
