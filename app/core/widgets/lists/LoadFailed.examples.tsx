import { LoadFailed } from './LoadFailed.tsx';

export const Failed = () => <LoadFailed tryAgain={() => {}} />;
