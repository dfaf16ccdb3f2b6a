import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { navigateTo } from '../../navigation/navigation.ts';
import { BottomFooterButton } from '../buttons/BottomFooterButton.tsx';
import { UnfilledButton } from '../buttons/UnfilledButton.tsx';
import { BaseScaffold } from './BaseScaffold.tsx';
import { RoundedContainer } from './RoundedContainer.tsx';

const Terms = observer(() => (
  <BaseScaffold
    title={tr('terms_conditions')}
    footer={<BottomFooterButton onClick={() => {}}>{tr('continue')}</BottomFooterButton>}
  >
    {(['campaign_terms_1', 'campaign_terms_2', 'campaign_terms_5', 'campaign_terms_6'] as const).map((term) => (
      <RoundedContainer key={term} style={{ minHeight: '18rem', margin: '0 1.6rem 1.2rem', padding: '1.6rem' }}>
        {tr(term)}
      </RoundedContainer>
    ))}
  </BaseScaffold>
));

export const WholeScreen = observer(() => (
  <UnfilledButton onClick={() => navigateTo(<Terms />)}>{tr('terms_conditions')}</UnfilledButton>
));
