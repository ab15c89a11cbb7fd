// The application on a development server: a changed screen appears at once.
import { runDesktop } from './desktop.mjs'
import { buildPrograms, fail, imitatedGoogle, setUp } from './setup.mjs'
import { withBackend } from './sharedBackend.mjs'

setUp()
Object.assign(process.env, imitatedGoogle())
const { createServer } = await import('vite')
const code = await withBackend({
  build: buildPrograms,
  use: async (address) => {
    const server = await createServer({ server: { host: '127.0.0.1' } })
    await server.listen().catch(({ message }) => fail(message))
    const [page] = server.resolvedUrls.local
    const result = await runDesktop({
      QUORVANE_API_BASE_URL: address,
      QUORVANE_DEV_SERVER_URL: page,
    })
    await server.close()
    return result
  },
})
process.exit(code)
