// Writes latest-desktop.json beside the files of a release: `node manifest.mjs FOLDER`.
import { createHash } from 'node:crypto'
import { existsSync, readFileSync, statSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { address } from './address.mjs'

const [folder = 'output'] = process.argv.slice(2)
const project = JSON.parse(readFileSync(new URL('../package.json', import.meta.url), 'utf8'))
const { version } = project

const windowsX64 = describe(`Quorvane-Setup-${version}-x64.exe`)
const macArm64 = describeMac('arm64')
const macX64 = describeMac('x64')

const manifest = {
  latestVersion: version,
  artifacts: { windowsX64, macArm64, macX64 },
  autoUpdate: { win32: true, darwin: true },
  // For versions that read only addresses.
  windowsUrl: windowsX64.url,
  macArm64Url: macArm64.url,
  macX64Url: macX64.url,
}
writeFileSync(join(folder, 'latest-desktop.json'), `${JSON.stringify(manifest, null, 2)}\n`)

function describeMac(arch) {
  const update = describe(`Quorvane-${version}-${arch}.zip`)
  return { ...describe(`Quorvane-${version}-${arch}.dmg`), update }
}

function describe(name) {
  const file = join(folder, name)
  if (!existsSync(file)) {
    console.error(`${file} is missing: collect the files of both systems in one folder first.`)
    process.exit(1)
  }
  return {
    url: `${address}/downloads/${name}`,
    sha256: createHash('sha256').update(readFileSync(file)).digest('hex'),
    size: statSync(file).size,
  }
}
