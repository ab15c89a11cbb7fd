import { readFileSync } from 'node:fs'
import { writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { promisify } from 'node:util'
import { brotliCompress, constants, gzip } from 'node:zlib'
import react from '@vitejs/plugin-react'
import { defineConfig, type Plugin } from 'vite'
import { bundleParts } from './scripts/bundleParts.ts'
import { interfaceFont } from './scripts/interfaceFont.ts'
import { licenceNotices } from './scripts/licenceNotices.ts'
import { writeSite } from './scripts/site.ts'

const { version } = JSON.parse(readFileSync('package.json', 'utf8')) as { version: string }

/** A link to a folder whose own name would mislead Vite. */
const { QUORVANE_PLAIN_ROOT: plainRoot = '' } = process.env
const { QUORVANE_BUILD_FOLDER: dist = 'dist' } = process.env

export default defineConfig({
  root: join(plainRoot, 'ui'),
  resolve: { preserveSymlinks: plainRoot !== '' },
  plugins: [
    react(),
    layerOrderFirst(),
    interfaceFont(),
    licenceNotices(),
    packAssets(),
    writeSite(pack),
  ],
  define: { 'import.meta.env.APP_VERSION': JSON.stringify(version) },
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
    'BUSINESS_COMPANY_NAME',
    'BUSINESS_REPRESENTATIVE_NAME',
    'BUSINESS_REGISTRATION_NUMBER',
    'BUSINESS_CUSTOMER_EMAIL',
    'BUSINESS_REGISTER_URL',
    'GOOGLE_SITE_VERIFICATION',
    'NAVER_SITE_VERIFICATION',
  ],
  build: {
    outDir: `../${dist}/desktop-web-dist`,
    emptyOutDir: true,
    target: 'es2023',
    sourcemap: true,
    rolldownOptions: {
      // Says nothing but that the machine is busy.
      checks: { bundlerTimings: false },
      output: {
        codeSplitting: bundleParts,
      },
    },
  },
  // Else a worker carries all that it might ever load, such as the English texts, in its one file.
  worker: { format: 'es' },
  // Only a worker imports it. Found that late, it would reload the page over the text being typed.
  optimizeDeps: { include: ['sql-formatter'] },
  server: { port: 5173, strictPort: true },
  // Tests look at the built pages side by side.
  preview: { port: 0 },
})

/**
 * Cascade layers rank by their first mention, and the styles of a shared component may arrive
 * before the entry file. So every page begins with the order that the entry file declares.
 */
function layerOrderFirst(): Plugin {
  return {
    name: 'layer-order-first',
    transformIndexHtml() {
      const [order] = /@layer [^;{]+;/.exec(readFileSync('ui/styles/main.css', 'utf8')) ?? []
      if (!order) throw new Error('ui/styles/main.css declares no order of layers')
      return [{ tag: 'style', children: order.replace(/\s+/g, ' '), injectTo: 'head-prepend' }]
    },
  }
}

function packAssets(): Plugin {
  return {
    name: 'pack-assets',
    async writeBundle({ dir = '' }, bundle) {
      const names = Object.keys(bundle).filter((name) => /^assets\/.*\.(?:js|css|svg)$/.test(name))
      await Promise.all(names.map((name) => pack(join(dir, name))))
    },
  }
}

/** The backend sends these copies as they are. Browsers take Brotli only over HTTPS, hence both. */
async function pack(file: string): Promise<void> {
  const bytes = readFileSync(file)
  // The highest quality would slow every build for very little.
  const params = { [constants.BROTLI_PARAM_QUALITY]: 10 }
  await writeFile(`${file}.br`, await promisify(brotliCompress)(bytes, { params }))
  await writeFile(`${file}.gz`, await promisify(gzip)(bytes, { level: 9 }))
}
