import { defineConfig } from 'vite';

/** The game is built beside its host, which serves exactly that folder. */
export default defineConfig({
  publicDir: 'assets',
  build: {
    outDir: 'desktop/dist',
    emptyOutDir: true,
    target: 'esnext',
    chunkSizeWarningLimit: 4096,
  },
});
