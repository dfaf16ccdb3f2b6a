import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { RoundedContainer } from './RoundedContainer.tsx';

export const Card = observer(() => (
  <RoundedContainer style={{ padding: '1.6rem' }}>{tr('intro_title')}</RoundedContainer>
));
