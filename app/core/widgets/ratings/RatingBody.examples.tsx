import { RatingBody } from './RatingBody.tsx';

export const NoneYet = () => <RatingBody userId="vorlenoffers" />;

/** Of the first of the stored people. Whoever is signed in can read them. */
export const TwentyFive = () => <RatingBody userId="mohammedalqahtani" />;
