// The screens in this folder stand in for those that are not there yet, so that all roads to them can be gone. Each goes
// when the real one comes.

import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import type { Parameters, RouteName } from '#core/navigation/routes.ts';
import nothingYet from '#core/theme/art/states/nothing-yet.svg';
import { BaseScaffold } from '#core/widgets/frames/BaseScaffold.tsx';
import { EmptyListText } from '#core/widgets/lists/EmptyListText.tsx';

interface Props {
  name: RouteName;
  parameters: Parameters;
}

export const PlainScreen = observer(function PlainScreen({ name, parameters }: Props) {
  const whatOpenedIt = import.meta.env.DEV && (
    <code dir="ltr">
      {name} {JSON.stringify(parameters)}
    </code>
  );
  return (
    <BaseScaffold title="">
      <EmptyListText picture={nothingYet} action={whatOpenedIt}>
        {tr('no_data_yet')}
      </EmptyListText>
    </BaseScaffold>
  );
});
