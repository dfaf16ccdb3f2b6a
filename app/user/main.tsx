import { createRoot } from 'react-dom/client';
import { language } from '#core/localization/language.ts';
import { followHistory, navigateRemoveUntil, openAddress } from '#core/navigation/navigation.ts';
import { AppLanguageScreen } from '#core/screens/language/AppLanguageScreen.tsx';
import { reportCrash, reportUncaughtErrors } from '#platform/crashReports.ts';
import { App } from './App.tsx';
import './routes.tsx';

reportUncaughtErrors();
await language.restore().catch(reportCrash);

const address = followHistory();
navigateRemoveUntil(<AppLanguageScreen />);
openAddress(address);
if (import.meta.env.DEV && address.startsWith('/gallery')) {
  const { openGallery } = await import('./screens/gallery/GalleryScreen.tsx');
  openGallery(address);
}

createRoot(document.getElementById('app') as HTMLElement).render(<App />);
