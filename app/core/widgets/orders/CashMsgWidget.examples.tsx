import { CashMsgWidget } from './CashMsgWidget.tsx';

export const Message = () => <CashMsgWidget />;
