import { readFileSync } from 'node:fs'
import type { DevToolsSession } from './devtools.ts'
import { BINDING, PRELOAD_WORLD, type PreloadLaunch } from './page/messages.ts'

export interface PreloadOptions {
  readonly preload: string
  readonly additionalArguments: readonly string[]
}

/** Lets the preload run in a world of its own before the scripts of every page that the session loads. */
export function installPreload(
  session: DevToolsSession,
  { preload, additionalArguments }: PreloadOptions,
): void {
  const launch: PreloadLaunch = { argv: additionalArguments, platform: process.platform }
  const preloadSource = `${readScript('preloadWorld.js')}
    preloadWorld.run(${JSON.stringify(launch)}, (require, process) => {
      ${readFileSync(preload, 'utf8')}
    })`
  session.tell('Page.enable')
  // Without it the browser silently forgets the binding.
  session.tell('Runtime.enable')
  session.tell('Runtime.addBinding', { name: BINDING, executionContextName: PRELOAD_WORLD })
  session.tell('Page.addScriptToEvaluateOnNewDocument', { source: readScript('pageWorld.js') })
  session.tell('Page.addScriptToEvaluateOnNewDocument', {
    source: preloadSource,
    worldName: PRELOAD_WORLD,
  })
}

function readScript(name: string): string {
  return readFileSync(new URL(name, import.meta.url), 'utf8')
}
