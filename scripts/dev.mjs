// The application on a development server: a changed screen appears at once.
import { once } from 'node:events'
import { join } from 'node:path'
import { Worker } from 'node:worker_threads'
import { runDesktop } from './desktop.mjs'
import { buildPrograms, fail, imitatedGoogle, plainRoot, projectRoot, setUp } from './setup.mjs'
import { withBackend } from './sharedBackend.mjs'

Object.assign(process.env, imitatedGoogle(), plainRoot())
const viteServer = join(process.env.QUORVANE_PLAIN_ROOT ?? projectRoot, 'scripts/viteServer.mjs')
const code = await withBackend({
  setUp,
  build: buildPrograms,
  built: 'backend/backend.js',
  use: async (address) => {
    // For its pages in a browser.
    process.env.API_BASE_URL = address
    // Vite must not follow the link, which a thread can only be told at its start.
    const execArgv = ['--preserve-symlinks', '--preserve-symlinks-main']
    const server = new Worker(viteServer, { execArgv })
    const [page] = await once(server, 'message').catch(({ message }) => fail(message))
    return await runDesktop({ QUORVANE_API_BASE_URL: address, QUORVANE_DEV_SERVER_URL: page })
  },
})
process.exit(code)
