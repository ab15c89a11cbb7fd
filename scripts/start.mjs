import { onEndRequest } from './children.mjs'
import { hasDisplay, runDesktop } from './desktop.mjs'
import { buildAll, inTurn, setUp } from './setup.mjs'
import { withBackend } from './sharedBackend.mjs'

if (process.env.QUORVANE_API_BASE_URL) {
  await inTurn(() => {
    setUp()
    buildAll()
  })
  process.exit(await runDesktop())
}
process.exit(await withBackend({ setUp, build: buildAll, use: openApplication }))

async function openApplication(address) {
  console.log(`Demo, without signing up: ${address}/demo`)
  if (hasDisplay()) return await runDesktop({ QUORVANE_API_BASE_URL: address })
  console.log(
    `There is no display for the application's window. The public pages are at ${address}; ` +
      'signing in needs the window, for which a virtual display does: xvfb-run npm start',
  )
  return await new Promise((end) => onEndRequest(() => end(0)))
}
