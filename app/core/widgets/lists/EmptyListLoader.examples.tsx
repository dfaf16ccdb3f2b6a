import { EmptyListLoader } from './EmptyListLoader.tsx';

export const Loading = () => <EmptyListLoader />;
