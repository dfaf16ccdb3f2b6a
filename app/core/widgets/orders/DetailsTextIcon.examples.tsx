import { DetailsTextIcon } from './DetailsTextIcon.tsx';

export const Place = () => <DetailsTextIcon icon="location-dot" text="حي الياسمين، الرياض" />;

export const VeryLong = () => <DetailsTextIcon icon="ruler-combined" text={'حي الياسمين، الرياض '.repeat(10)} />;
