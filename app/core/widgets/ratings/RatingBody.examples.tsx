import { RatingBody } from './RatingBody.tsx';

export const NoneYet = () => <RatingBody userId="vorlenoffers" />;

/** Ratings of the first user in the seed data. Visible to all signed-in users. */
export const TwentyFive = () => <RatingBody userId="mohammedalqahtani" />;
