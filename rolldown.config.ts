import { defineConfig, type RolldownOptions } from 'rolldown'

const shared: RolldownOptions = {
  platform: 'node',
  external: ['electron', '@photostructure/sqlite'],
}

export default defineConfig([
  {
    ...shared,
    input: { backend: 'backend/main.ts' },
    output: { dir: 'dist/backend', format: 'esm', sourcemap: true },
  },
])
