import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { BottomFooterButton } from './BottomFooterButton.tsx';

export const MainAction = observer(() => <BottomFooterButton onClick={() => {}}>{tr('next')}</BottomFooterButton>);

export const WithoutAnAction = observer(() => <BottomFooterButton>{tr('next')}</BottomFooterButton>);
