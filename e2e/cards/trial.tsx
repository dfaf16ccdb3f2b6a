// The gallery for somebody with an account, and with the screens that its examples lead to. The address ends in "#" and
// a token.

import { createRoot } from 'react-dom/client';
import { identity } from '#platform/identity.ts';
import { App } from '#user/App.tsx';
import { openGallery } from '#user/screens/gallery/GalleryScreen.tsx';
import { prepare } from '#user/start.tsx';
import '#user/routes.tsx';

await identity.signIn(location.hash.slice(1));
openGallery(await prepare());
createRoot(document.getElementById('app') as HTMLElement).render(<App />);
