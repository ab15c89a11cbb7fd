import { mkdir, readFile, rm, writeFile } from 'node:fs/promises'
import { dirname, join, resolve } from 'node:path'
import { pathToFileURL } from 'node:url'
import react from '@vitejs/plugin-react'
import { build, type Plugin, type ResolvedConfig, type Rolldown } from 'vite'

/** What `site/written/siteFiles.ts` offers; that file is written for a browser's types. */
interface Writer {
  listSiteFiles(bundle: {
    emptyPage: string
    filesOf(source: string): string[]
  }): Promise<Map<string, string>>
}

/** Once the interface is built, writes each public page with its text and head into dist/site. */
export function writeSite(pack: (file: string) => Promise<void>): Plugin {
  let config: ResolvedConfig
  return {
    name: 'write-site',
    configResolved(resolved) {
      config = resolved
    },
    async writeBundle({ dir = '' }, bundle) {
      // The sheets of components are built with the same settings.
      if (!('index.html' in bundle) || !dir.endsWith('desktop-web-dist')) return
      const project = resolve(config.root, '..')
      const writer = await loadWriter(config, project, resolve(dir, '../site-writer'))
      const files = await writer.listSiteFiles({
        emptyPage: await readFile(join(dir, 'index.html'), 'utf8'),
        filesOf: (source) => filesOf(bundle, join(project, source)),
      })
      const folder = resolve(dir, '../site')
      await rm(folder, { recursive: true, force: true })
      await Promise.all(
        [...files].map(async ([path, text]) => {
          const file = join(folder, path)
          await mkdir(dirname(file), { recursive: true })
          await writeFile(file, text)
          await pack(file)
        }),
      )
    },
  }
}

/** Built like the interface, so that settings and the addresses of pictures are the same. */
async function loadWriter(
  config: ResolvedConfig,
  project: string,
  outDir: string,
): Promise<Writer> {
  await build({
    configFile: false,
    root: config.root,
    resolve: { preserveSymlinks: config.resolve.preserveSymlinks },
    mode: config.mode,
    define: config.define ?? {},
    envPrefix: config.envPrefix ?? [],
    plugins: [react()],
    logLevel: 'warn',
    build: {
      ssr: join(project, 'site/written/siteFiles.ts'),
      outDir,
      emptyOutDir: true,
      copyPublicDir: false,
    },
  })
  return await import(pathToFileURL(join(outDir, 'siteFiles.js')).href)
}

/** The scripts and styles that a module needs at once, each after those that it builds on. */
function filesOf(bundle: Rolldown.OutputBundle, module: string): string[] {
  const chunks = Object.values(bundle).filter((file) => file.type === 'chunk')
  const start = chunks.find(({ moduleIds }) => moduleIds.some((id) => resolve(id) === module))
  if (!start) throw new Error(`${module} is not in the bundle`)
  const seen = new Set<string>()
  const collect = (chunk: Rolldown.OutputChunk): string[] => {
    if (seen.has(chunk.fileName)) return []
    seen.add(chunk.fileName)
    const imported = chunk.imports.flatMap((name) => chunks.filter((one) => one.fileName === name))
    return [
      ...imported.flatMap(collect),
      chunk.fileName,
      ...(chunk.viteMetadata?.importedCss ?? []),
    ]
  }
  return collect(start).map((name) => `/${name}`)
}
