// `npm run bench` runs every program in bench/; names after it choose some of them.
import { readdirSync } from 'node:fs'
import { isAbsolute, join } from 'node:path'
import { fail, inTurn, projectRoot, run, setUp } from './setup.mjs'

const names = readdirSync(join(projectRoot, 'bench'))
  .filter((file) => file.endsWith('.ts'))
  .map((file) => file.replace(/\.ts$/, ''))
const chosen = process.argv.length > 2 ? process.argv.slice(2) : names
const unknown = chosen.find((name) => !names.includes(name))
if (unknown) fail(`There is no bench/${unknown}.ts, but: ${names.join(', ')}`)

await inTurn(() => setUp({ headless: true }))
run('node', ['scripts/buildTested.mjs'])

const { build } = await import('rolldown')
await build({
  input: Object.fromEntries(names.map((name) => [name, join(projectRoot, `bench/${name}.ts`)])),
  platform: 'node',
  // Packages are loaded from node_modules.
  external: (id) => !id.startsWith('.') && !isAbsolute(id),
  transform: { define: { 'import.meta.env': '{}' } },
  output: { dir: join(projectRoot, 'dist/bench') },
})
for (const name of chosen) {
  console.log(`\n${name}`)
  run('node', [`dist/bench/${name}.js`])
}
