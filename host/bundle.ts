import { readFileSync, statSync } from 'node:fs'
import { extname, isAbsolute, join, relative, resolve, sep } from 'node:path'
import { pagePolicy } from '../contract/pagePolicy.ts'
import { isAppPage } from './urls.ts'

const ROOT_PAGE = 'index.html'
const CONFIGURATION_FILE = 'desktop-env.json'

const CONTENT_TYPES: Readonly<Record<string, string>> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.webp': 'image/webp',
  '.ico': 'image/x-icon',
  '.woff': 'font/woff',
  '.woff2': 'font/woff2',
  '.txt': 'text/plain; charset=utf-8',
}

interface BundleOptions {
  readonly root: string
  readonly appOrigin: string
  readonly apiOrigin: string
  /** Performs a GET of the API that a page may cancel. */
  readonly read: (request: Request) => Promise<Response>
  /** Performs any other request. */
  readonly pass: (request: Request, init: RequestInit) => Promise<Response>
}

/**
 * Answers what the pages of the host request: files of the packaged interface under the product's
 * own origin, reads of the API through the relay, everything else from the network.
 */
export function createBundleServer(options: BundleOptions) {
  const { root, appOrigin, apiOrigin, read, pass } = options

  return async function serveBundle(request: Request): Promise<Response> {
    const url = new URL(request.url)
    if (url.origin === appOrigin && (request.method === 'GET' || request.method === 'HEAD')) {
      const answer = answerFromBundle(request, url)
      if (answer) return answer
    }
    const { signal } = request
    if (url.origin !== apiOrigin) return await pass(request, { signal })
    if (url.pathname.startsWith('/api/') && request.method === 'GET')
      return await relayedRead(request)
    return await pass(request, { signal, credentials: 'include' })
  }

  function answerFromBundle(request: Request, url: URL): Response | null {
    const wantsPage =
      isAppPage(request.url, appOrigin) &&
      (url.pathname === '/' || (request.headers.get('accept') ?? '').includes('text/html'))
    const file = wantsPage ? join(root, ROOT_PAGE) : resolveBundleFile(root, url.pathname)
    const isAsset = url.pathname.startsWith('/assets/')
    if (file && isFile(file)) {
      const answer = fileAnswer(file, wantsPage, request.method === 'HEAD')
      // Their names carry a hash of their content.
      if (isAsset && !wantsPage) answer.headers.set('cache-control', 'max-age=31536000, immutable')
      return answer
    }
    // These two never belong to the backend, so a missing one ends here.
    const ownPath = url.pathname.toLowerCase() === `/${CONFIGURATION_FILE}`
    return ownPath || isAsset ? new Response('Not found', { status: 404 }) : null
  }

  async function relayedRead(request: Request): Promise<Response> {
    try {
      return await read(request)
    } catch (error) {
      if (error instanceof Error && error.name === 'AbortError') {
        return new Response(null, { status: 499, statusText: 'Read cancelled' })
      }
      throw error
    }
  }
}

/** The file that a request path names, or null for everything that pages must not see. */
export function resolveBundleFile(root: string, pathname: string): string | null {
  const decoded = decodePath(pathname)
  if (decoded === null || /[\\\0]/.test(decoded)) return null
  const file = resolve(root, `.${decoded}`)
  const path = relative(root, file)
  if (path === '' || path.startsWith('..') || isAbsolute(path)) return null
  const isHidden = path.split(sep).some((segment) => segment.startsWith('.'))
  // Some file systems ignore letter case.
  if (isHidden || path.toLowerCase() === CONFIGURATION_FILE) return null
  return file
}

function decodePath(pathname: string): string | null {
  try {
    return decodeURIComponent(pathname)
  } catch {
    return null
  }
}

function isFile(path: string): boolean {
  try {
    return statSync(path).isFile()
  } catch {
    return false
  }
}

function fileAnswer(file: string, isPage: boolean, withoutBody: boolean): Response {
  const headers: Record<string, string> = {
    'content-type': CONTENT_TYPES[extname(file)] ?? 'application/octet-stream',
    'x-content-type-options': 'nosniff',
  }
  if (isPage) headers['content-security-policy'] = pagePolicy()
  return new Response(withoutBody ? null : readFileSync(file), { headers })
}
