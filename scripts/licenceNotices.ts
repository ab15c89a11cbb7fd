import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { dirname, join, resolve } from 'node:path'
import type { Plugin, Rolldown } from 'vite'

const FILE_NAME = 'licence-notices.txt'
/** For packages that bring no text: one file for each, named like the package. */
const KEPT_TEXTS = 'scripts/licences'
const PACKAGE_FOLDER = /^.*[\\/]node_modules[\\/](?:@[^\\/]+[\\/])?[^\\/]+/
const LICENCE_FILE = /^(?:licen[cs]e|copying|copyright|notice|third[-_]party)[^.]*(?:\.md|\.txt)?$/i

/**
 * Writes the licences of all packages and fonts in a build beside its files, as most of them ask. Builds that share
 * a folder share a plugin. `installed` names the packages that a program loads from beside it.
 */
export function licenceNotices(installed: readonly string[] = []) {
  const folders = new Set(withDependencies(installed))
  let root = '.'

  function collect(bundle: Rolldown.OutputBundle): void {
    for (const file of Object.values(bundle)) {
      // Fonts are no modules.
      const sources = file.type === 'chunk' ? file.moduleIds : file.originalFileNames
      for (const source of sources) folders.add(dirname(resolve(root, source)))
    }
  }

  return {
    name: 'licence-notices',
    /** Only for Vite, which builds each worker by itself, before the pages. */
    config: () => ({
      worker: {
        plugins: () => [
          {
            name: 'licence-notices-of-workers',
            generateBundle: (_options: unknown, bundle: Rolldown.OutputBundle) => collect(bundle),
          },
        ],
      },
    }),
    configResolved(config) {
      root = config.root
    },
    generateBundle(_options, bundle) {
      collect(bundle)
      this.emitFile({ type: 'asset', fileName: FILE_NAME, source: noticesFor(folders) })
    },
  } satisfies Plugin
}

/** Equal texts stand once, under the names of all packages that bring them. */
function noticesFor(folders: Iterable<string>): string {
  const textsByPackage = new Map<string, Set<string>>()
  for (const folder of folders) {
    const [home] = PACKAGE_FOLDER.exec(folder) ?? []
    if (!home) continue
    const texts = textsByPackage.get(home) ?? new Set()
    textsByPackage.set(home, texts)
    for (const text of licencesAround(folder, home)) texts.add(text)
  }

  const namesByText = new Map<string, string[]>()
  for (const [home, texts] of textsByPackage) {
    const { name, version } = readPackage(home)
    const text = texts.size > 0 ? [...texts].join('\n\n') : keptText(name)
    namesByText.set(text, [...(namesByText.get(text) ?? []), `${name} ${version}`])
  }
  return [...namesByText]
    .map(([text, names]) => `${names.sort().join('\n')}\n\n${text}\n`)
    .sort()
    .join(`\n${'='.repeat(80)}\n\n`)
}

/** From the folder up to the package's own, since parts may have licences of their own. */
function licencesAround(folder: string, home: string): string[] {
  const texts = readdirSync(folder, { withFileTypes: true })
    .filter((entry) => entry.isFile() && LICENCE_FILE.test(entry.name))
    .map(({ name }) => readText(join(folder, name)))
  return folder === home ? texts : [...texts, ...licencesAround(dirname(folder), home)]
}

function keptText(name: string): string {
  const file = join(KEPT_TEXTS, `${name}.txt`)
  if (!existsSync(file)) throw new Error(`${name} brings no licence: put its text into ${file}`)
  return readText(file)
}

function readText(file: string): string {
  return readFileSync(file, 'utf8').replaceAll('\r\n', '\n').trim()
}

function withDependencies(names: readonly string[]): Set<string> {
  const folders = new Set(names.map((name) => findPackage(name, '.')))
  for (const folder of folders) {
    const { dependencies = {} } = readPackage(folder)
    for (const name of Object.keys(dependencies)) folders.add(findPackage(name, folder))
  }
  return folders
}

function findPackage(name: string, user: string): string {
  const places = createRequire(resolve(user, 'package.json')).resolve.paths(name) ?? []
  const folder = places.map((place) => join(place, name)).find((place) => existsSync(place))
  if (!folder) throw new Error(`${name} is not installed`)
  return folder
}

interface PackageFile {
  readonly name: string
  readonly version: string
  readonly dependencies?: Readonly<Record<string, string>>
}

function readPackage(folder: string): PackageFile {
  return JSON.parse(readFileSync(join(folder, 'package.json'), 'utf8')) as PackageFile
}
