import { createRoot } from 'react-dom/client';
import { enableOfflineUse } from '#platform/app.ts';
import { reportCrash, reportUncaughtErrors } from '#platform/crashReports.ts';
import { App } from './App.tsx';
import { openFirstScreen, prepare } from './start.tsx';
import './routes.tsx';

reportUncaughtErrors();
const address = await prepare();
createRoot(document.getElementById('app') as HTMLElement).render(<App />);

if (import.meta.env.DEV && address.startsWith('/gallery')) {
  const { openGallery } = await import('./screens/gallery/GalleryScreen.tsx');
  openGallery(address);
} else await openFirstScreen(address);
enableOfflineUse().catch(reportCrash);
