import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { Card } from './Card.tsx';

export const WithALine = observer(() => (
  <Card title={tr('ads_fee')}>
    <hr />
    <p>{tr('campaign_terms_1')}</p>
  </Card>
));

export const WithANote = observer(() => (
  <Card
    title={
      <>
        {tr('start_contract_date')} <small>{tr('date_ad')}</small>
      </>
    }
  >
    <p>{tr('campaign_terms_2')}</p>
  </Card>
));
