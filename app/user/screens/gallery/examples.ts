import type { ComponentType } from 'react';

type Examples = Record<string, ComponentType>;

const files = import.meta.glob<Examples>('/{core,user}/**/*.examples.tsx');

/** The components that have examples, by the folder that they lie in. */
export const examples = Object.entries(files).map(([path, load]) => {
  const folders = path.split('/');
  const name = folders.pop()?.replace('.examples.tsx', '') as string;
  return { name, group: folders.at(-1) as string, load };
});
