import { WebviewScreen } from './WebviewScreen.tsx';

export const PrivacyPolicyScreen = () => <WebviewScreen pageKey="privacy_policy" />;
export const TermsConditionsScreen = () => <WebviewScreen pageKey="terms_conditions" />;
export const ServicesDirectoryScreen = () => <WebviewScreen pageKey="services_directory" />;
export const CommonQuestionsScreen = () => <WebviewScreen pageKey="common_questions" />;
