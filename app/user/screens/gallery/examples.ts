import type { ComponentType } from 'react';

type Examples = Record<string, ComponentType>;

const files = import.meta.glob<Examples>('/{core,user}/**/*.examples.tsx');

/** Groups of the gallery, with the folders of their components. Components in other folders belong to "Kit". */
const folders = {
  Kit: [],
  Media: ['media', 'pictures'],
  'Campaigns and people': ['campaigns', 'ratings', 'profile', 'marketing'],
  'Orders and chat': ['orders', 'chat', 'notifications'],
  Maps: ['map', 'location', 'home'],
};

type Group = keyof typeof folders;
export const groups = Object.keys(folders) as Group[];

export const examples = Object.entries(files).map(([path, load]) => {
  const [file = '', folder = ''] = path.split('/').toReversed();
  const group = groups.find((name) => folders[name].some((one) => one === folder)) ?? 'Kit';
  return { name: file.replace('.examples.tsx', ''), group, load };
});
