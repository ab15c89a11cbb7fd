// Builds the application and lays out what goes into the package: three folders' worth of files, no packages.
import { spawnSync } from 'node:child_process'
import { cpSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { address } from './address.mjs'

const release = fileURLToPath(new URL('.', import.meta.url))
const project = join(release, '..')
const app = join(release, 'app')

const build = spawnSync('npm run build', { cwd: project, stdio: 'inherit', shell: true })
if (build.status !== 0) process.exit(build.status ?? 1)

rmSync(app, { recursive: true, force: true })
for (const folder of ['dist/host', 'dist/desktop-web-dist']) {
  cpSync(join(project, folder), join(app, folder), {
    recursive: true,
    // Packed copies are for the backend to send.
    filter: (path) => !/\.(?:map|br|gz)$/.test(path),
  })
}
writeFileSync(
  join(app, 'dist/desktop-web-dist/desktop-env.json'),
  `${JSON.stringify({ apiBaseUrl: address })}\n`,
)

const { name, productName, version, description, type, main } = JSON.parse(
  readFileSync(join(project, 'package.json'), 'utf8'),
)
const author = productName
const metadata = { name, productName, version, description, author, type, main }
writeFileSync(join(app, 'package.json'), `${JSON.stringify(metadata, null, 2)}\n`)
