import { readFileSync } from 'node:fs'
import { defineConfig, type Plugin, type RolldownOptions } from 'rolldown'
import { licenceNotices } from './scripts/licenceNotices.ts'

const { QUORVANE_BUILD_FOLDER: dist = 'dist' } = process.env

/** Loaded by the backend from beside it. */
const INSTALLED = ['@photostructure/sqlite']

const shared: RolldownOptions = {
  platform: 'node',
  external: ['electron', ...INSTALLED],
}

const hostFolder = `${dist}/host`
const hostNotices = licenceNotices()

const appIcon: Plugin = {
  name: 'app-icon',
  generateBundle() {
    const fileName = 'assets/appLogo-rounded.png'
    this.emitFile({ type: 'asset', fileName, source: readFileSync(`host/${fileName}`) })
  },
}

/** Node.js finds the stand-in like an installed package; Electron itself prefers its own. */
const electronFolder = `${dist}/node_modules/electron`
const electronPackage: Plugin = {
  name: 'electron-package',
  generateBundle() {
    const source = JSON.stringify({ name: 'electron', type: 'module', main: 'electron.js' })
    this.emitFile({ type: 'asset', fileName: 'package.json', source })
  },
}

export default defineConfig([
  {
    ...shared,
    input: { main: 'host/main.ts' },
    plugins: [appIcon, hostNotices],
    output: { dir: hostFolder, format: 'esm', sourcemap: true, chunkFileNames: 'lazy/[name].js' },
  },
  {
    ...shared,
    input: { preload: 'host/preload.ts' },
    plugins: [hostNotices],
    output: { dir: hostFolder, format: 'cjs', entryFileNames: '[name].cjs' },
  },
  {
    ...shared,
    input: { electron: 'electron-stand-in/electron.ts' },
    plugins: [electronPackage],
    output: { dir: electronFolder, format: 'esm', sourcemap: true },
  },
  ...['pageWorld', 'preloadWorld', 'questionPage'].map(
    (name): RolldownOptions => ({
      input: { [name]: `electron-stand-in/page/${name}.ts` },
      output: { dir: electronFolder, format: 'iife', name },
    }),
  ),
  {
    ...shared,
    input: { backend: 'backend/main.ts', longCalls: 'backend/longCalls.ts' },
    plugins: [licenceNotices(INSTALLED)],
    output: { dir: `${dist}/backend`, format: 'esm', sourcemap: true },
  },
])
