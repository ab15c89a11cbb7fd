import { readFileSync } from 'node:fs'
import { defineConfig, type Plugin, type RolldownOptions } from 'rolldown'

const shared: RolldownOptions = {
  platform: 'node',
  external: ['electron', '@photostructure/sqlite'],
}

const appIcon: Plugin = {
  name: 'app-icon',
  generateBundle() {
    const fileName = 'assets/appLogo-rounded.png'
    this.emitFile({ type: 'asset', fileName, source: readFileSync(`host/${fileName}`) })
  },
}

export default defineConfig([
  {
    ...shared,
    input: { main: 'host/main.ts' },
    plugins: [appIcon],
    output: { dir: 'dist/host', format: 'esm', sourcemap: true, chunkFileNames: 'lazy/[name].js' },
  },
  {
    ...shared,
    input: { preload: 'host/preload.ts' },
    output: { dir: 'dist/host', format: 'cjs', entryFileNames: '[name].cjs' },
  },
  {
    ...shared,
    input: { backend: 'backend/main.ts', importWorker: 'backend/imports/worker.ts' },
    output: { dir: 'dist/backend', format: 'esm', sourcemap: true },
  },
])
