import type { Plugin } from 'vite';

const isGallery = (module: string) => /\.examples\.tsx$|\/screens\/gallery\//.test(module);

export function rejectGalleryInBundle(): Plugin {
  return {
    name: 'not-in-the-app',
    generateBundle(_, files) {
      const modules = Object.values(files).flatMap((file) => (file.type === 'chunk' ? file.moduleIds : []));
      const isAppBundle = modules.some((module) => module.endsWith('/user/main.tsx'));
      const galleryModule = isAppBundle && modules.find(isGallery);
      if (galleryModule) this.error(`The app imports ${galleryModule}, which is only for development.`);
    },
  };
}
