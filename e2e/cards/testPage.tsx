// The gallery of components for a signed-in user, including the screens that its examples open. The part of the address
// after "#" is a sign-in token.

import { createRoot } from 'react-dom/client';
import { UsersRepo } from '#core/repositories/UsersRepo.ts';
import { identity } from '#platform/identity.ts';
import { preferences } from '#platform/preferences.ts';
import { App } from '#user/App.tsx';
import { openGallery } from '#user/screens/gallery/GalleryScreen.tsx';
import { prepare } from '#user/start.tsx';
import '#user/routes.tsx';

// Same device id as in `console.ts`, because an account can be signed in on one device only.
preferences.set('device_id', 'test-browser');
await identity.signIn(location.hash.slice(1));
await UsersRepo.instance.setUserDeviceId();
openGallery(await prepare());
createRoot(document.getElementById('app') as HTMLElement).render(<App />);
