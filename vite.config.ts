import react from '@vitejs/plugin-react'
import { defineConfig } from 'vite'

export default defineConfig({
  root: 'ui',
  plugins: [react()],
  // Whole names: a mere "QUORVANE_" would take the server's secrets into the bundle.
  envPrefix: [
    'API_BASE_URL',
    'APP_BASE_URL',
    'QUORVANE_CONTACT_URL',
    'QUORVANE_DESKTOP_WINDOWS_DOWNLOAD_URL',
    'QUORVANE_DESKTOP_MAC_DOWNLOAD_URL',
    'QUORVANE_DESKTOP_DOWNLOAD_URL',
    'ASSET_BASE',
    'SUPABASE_URL',
    'SUPABASE_PUBLISHABLE_KEY',
  ],
  build: {
    outDir: '../dist/desktop-web-dist',
    emptyOutDir: true,
    target: 'es2023',
    sourcemap: true,
  },
  server: { port: 5173, strictPort: true },
})
