import { existsSync } from 'node:fs'
import { readFile } from 'node:fs/promises'
import { basename, join } from 'node:path'
import { serveStatic } from '@hono/node-server/serve-static'
import { Hono } from 'hono'
import {
  DOWNLOAD_PAGE_PATH,
  INSTALLER_PATH,
  LATEST_INSTALLERS,
  VERSION_MANIFEST_PATH,
} from '../../contract/installers.ts'

/** The files of the releases, and an address for each machine's latest installer. */
export function createDownloads(folder: string): Hono {
  const downloads = new Hono()
  // The home page of any deployment reads the manifest of the public one.
  downloads.use(VERSION_MANIFEST_PATH, async (context, next) => {
    await next()
    context.header('Access-Control-Allow-Origin', '*')
  })
  for (const [machine, path] of Object.entries(LATEST_INSTALLERS)) {
    downloads.get(path, async (context) => {
      const installer = await findInstaller(folder, machine)
      context.header('Cache-Control', 'no-cache')
      return installer ? context.redirect(installer) : context.notFound()
    })
  }
  downloads.get(DOWNLOAD_PAGE_PATH, (context) => context.redirect('/#download'))
  downloads.use(
    '/downloads/*',
    serveStatic({ root: folder, rewriteRequestPath: (path) => path.replace(/^\/downloads/, '') }),
  )
  downloads.get('/downloads/*', (context) => context.notFound())
  return downloads
}

/** Only the path of what the manifest names, so that it can send nobody to another host. */
async function findInstaller(folder: string, machine: string): Promise<string | null> {
  try {
    const manifest = JSON.parse(
      await readFile(join(folder, basename(VERSION_MANIFEST_PATH)), 'utf8'),
    )
    const { pathname } = new URL(manifest.artifacts[machine].url)
    const isThere = INSTALLER_PATH.test(pathname) && existsSync(join(folder, basename(pathname)))
    return isThere ? pathname : null
  } catch {
    // No release yet, or a manifest without this machine.
    return null
  }
}
