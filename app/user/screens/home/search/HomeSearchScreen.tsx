import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import { BaseScaffold } from '#core/widgets/frames/BaseScaffold.tsx';

/** Closes with what the person searches for: a number, a phone or a scanned code. Going back gives nothing. */
export const HomeSearchScreen = observer(function HomeSearchScreen() {
  return <BaseScaffold title={tr('building_search')}>{null}</BaseScaffold>;
});
