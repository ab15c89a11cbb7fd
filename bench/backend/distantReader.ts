import { execFile } from 'node:child_process'
import { promisify } from 'node:util'
import type { Call } from './load.ts'

const READER = `
  const { address, cookie, rounds, length } = JSON.parse(process.env.READING)
  for (let round = 0; round < rounds; round += 1) {
    const headers = { cookie, 'accept-encoding': 'gzip, deflate, br, zstd' }
    const list = await (await fetch(address, { headers })).json()
    if (list.length !== length) throw new Error('The list has ' + list.length + ' records.')
  }`

/**
 * Reads a list of this length again and again, as a browser does, in a process of its own: here, to take in
 * many megabytes would hold up the thread that times the calls of others.
 */
export async function readFromAfar(
  url: string,
  { path, cookie }: Call,
  length: number,
  rounds: number,
) {
  const READING = JSON.stringify({ address: `${url}${path}`, cookie, rounds, length })
  await promisify(execFile)(process.execPath, ['--input-type=module', '--eval', READER], {
    env: { READING },
  })
}
