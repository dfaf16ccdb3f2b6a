import { CashMsgWidget } from './CashMsgWidget.tsx';

export const UnderATitle = () => <CashMsgWidget />;
