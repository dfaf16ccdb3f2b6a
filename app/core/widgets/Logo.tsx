import { observer } from 'mobx-react-lite';
import { tr } from '../localization/tr.ts';
import logo from '../theme/art/logo/logo.svg';

/** The app's logo, for light backgrounds. */
export const Logo = observer(function Logo() {
  return <img src={logo} alt={tr('vorlen')} style={{ width: '7rem', height: '7rem' }} />;
});
