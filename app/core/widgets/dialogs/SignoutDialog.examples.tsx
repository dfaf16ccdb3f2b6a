import { SignoutDialog } from './SignoutDialog.tsx';

export const Question = () => <SignoutDialog signOut={() => {}} />;
