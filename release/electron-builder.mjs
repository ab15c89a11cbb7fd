import { readFileSync } from 'node:fs'
import { address } from './address.mjs'

const project = JSON.parse(readFileSync(new URL('../package.json', import.meta.url), 'utf8'))

// The host accepts an update only under exactly these names.
// biome-ignore lint/suspicious/noTemplateCurlyInString: electron-builder fills this in
const versionedName = '${version}-${arch}.${ext}'

export default {
  appId: 'com.lumidrift.quorvane',
  productName: project.productName,
  copyright: 'Quorvane',
  electronVersion: project.devDependencies.electron,
  directories: { app: 'app', output: 'output' },
  icon: '../host/assets/appLogo-rounded.png',
  // The scripts of the host carry their packages inside them.
  npmRebuild: false,
  forceCodeSigning: true,
  protocols: [{ name: 'Quorvane', schemes: ['quorvane'] }],
  // Where installed applications look for the feed of the newest release.
  publish: { provider: 'generic', url: `${address}/downloads/` },
  mac: {
    category: 'public.app-category.developer-tools',
    target: ['dmg', 'zip'].map((target) => ({ target, arch: ['arm64', 'x64'] })),
    artifactName: `Quorvane-${versionedName}`,
    notarize: true,
  },
  win: { target: [{ target: 'nsis', arch: ['x64'] }] },
  nsis: {
    artifactName: `Quorvane-Setup-${versionedName}`,
    oneClick: false,
    differentialPackage: false,
  },
}
