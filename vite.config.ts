import react from '@vitejs/plugin-react'
import { defineConfig } from 'vite'

export default defineConfig({
  root: 'ui',
  plugins: [react()],
  build: {
    outDir: '../dist/desktop-web-dist',
    emptyOutDir: true,
    target: 'es2023',
    sourcemap: true,
  },
  server: { port: 5173, strictPort: true },
})
