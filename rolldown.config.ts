import { defineConfig, type RolldownOptions } from 'rolldown'

const shared: RolldownOptions = {
  platform: 'node',
  external: ['electron', '@photostructure/sqlite'],
}

export default defineConfig([
  {
    ...shared,
    input: { main: 'host/main.ts' },
    output: { dir: 'dist/host', format: 'esm', sourcemap: true },
  },
  {
    ...shared,
    input: { preload: 'host/preload.ts' },
    output: { dir: 'dist/host', format: 'cjs', entryFileNames: '[name].cjs' },
  },
  {
    ...shared,
    input: { backend: 'backend/main.ts' },
    output: { dir: 'dist/backend', format: 'esm', sourcemap: true },
  },
])
