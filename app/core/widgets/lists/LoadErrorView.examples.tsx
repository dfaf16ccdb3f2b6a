import { LoadErrorView } from './LoadErrorView.tsx';

export const Failed = () => <LoadErrorView onRetry={() => {}} />;
