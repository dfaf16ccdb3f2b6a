import react from '@vitejs/plugin-react';
import { defineConfig } from 'vitest/config';

export default defineConfig({
  root: 'app',
  plugins: [react()],
  build: { outDir: '../dist', emptyOutDir: true, target: 'es2022' },
  test: {
    root: '.',
    include: ['{app,wire,services,scripts}/**/*.test.ts'],
    // Files of one worker share one set of running services.
    isolate: false,
    maxWorkers: 4,
    testTimeout: 20_000,
  },
});
