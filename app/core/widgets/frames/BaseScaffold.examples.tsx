import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { navigateTo } from '../../navigation/navigation.ts';
import { BottomFooterButton } from '../buttons/BottomFooterButton.tsx';
import { UnfilledButton } from '../buttons/UnfilledButton.tsx';
import { BaseScaffold } from './BaseScaffold.tsx';
import { Card } from './Card.tsx';

const terms = ['campaign_terms_1', 'campaign_terms_2', 'campaign_terms_5', 'campaign_terms_6'] as const;

const Terms = observer(() => (
  <BaseScaffold
    title={tr('terms_conditions')}
    cards
    footer={<BottomFooterButton onClick={() => {}}>{tr('continue')}</BottomFooterButton>}
  >
    {terms.map((term) => (
      <Card key={term} style={{ minHeight: '18rem' }}>
        <p>{tr(term)}</p>
      </Card>
    ))}
  </BaseScaffold>
));

export const WholeScreen = observer(() => (
  <UnfilledButton onClick={() => navigateTo(<Terms />)}>{tr('terms_conditions')}</UnfilledButton>
));
