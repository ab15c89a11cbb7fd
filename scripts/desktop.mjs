import { spawn } from 'node:child_process'
import { existsSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { startProgram, waitForEnd } from './children.mjs'
import { projectRoot } from './setup.mjs'

const electronFolder = join(projectRoot, 'node_modules/electron')

export function hasDisplay() {
  const { DISPLAY, WAYLAND_DISPLAY } = process.env
  return process.platform !== 'linux' || Boolean(DISPLAY || WAYLAND_DISPLAY)
}

/** Opens the desktop application with the arguments of this command, and waits until it has ended. */
export async function runDesktop(env = {}) {
  const values = process.argv.slice(2)
  const electron = findElectron()
  const host = electron
    ? spawn(electron, [projectRoot, ...values], {
        env: { ...process.env, ...env },
        stdio: 'inherit',
        detached: true,
      })
    : startProgram('dist/host/main.js', { values, env })
  return await waitForEnd(host)
}

/** The package comes without its program, which `npm run electron` fetches. */
function findElectron() {
  const pathFile = join(electronFolder, 'path.txt')
  if (!existsSync(pathFile)) return null
  const program = join(electronFolder, 'dist', readFileSync(pathFile, 'utf8'))
  return existsSync(program) ? program : null
}
