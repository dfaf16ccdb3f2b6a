// The gallery for somebody with an account, and with the screens that its examples lead to. The address ends in "#" and
// a token.

import { createRoot } from 'react-dom/client';
import { UsersRepo } from '#core/repositories/UsersRepo.ts';
import { identity } from '#platform/identity.ts';
import { preferences } from '#platform/preferences.ts';
import { App } from '#user/App.tsx';
import { openGallery } from '#user/screens/gallery/GalleryScreen.tsx';
import { prepare } from '#user/start.tsx';
import '#user/routes.tsx';

// As in `console.ts`: an account is signed in on one device.
preferences.set('device_id', 'test-browser');
await identity.signIn(location.hash.slice(1));
await UsersRepo.instance.setUserDeviceId();
openGallery(await prepare());
createRoot(document.getElementById('app') as HTMLElement).render(<App />);
