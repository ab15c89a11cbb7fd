import { Agent, request } from 'node:http'
import { median } from '../support/times.ts'

export interface Call {
  readonly method?: string
  readonly path: string
  readonly cookie?: string
  /** Bytes are sent as they are, anything else as JSON. */
  readonly body?: unknown
  /** Of the answer, where that is to be a refusal. */
  readonly status?: number
  /** Where the caller says to be, to a backend that takes this computer for its proxy. */
  readonly address?: string
}

/** Times are in milliseconds. */
export interface Load {
  readonly perSecond: number
  readonly median: number
  readonly p99: number
  readonly longest: number
}

/** Keeps so many callers asking one thing after the other, at most so long; times are in milliseconds. */
export async function load(
  url: string,
  callers: number,
  seconds: number,
  next: (number: number) => Call,
  goesOn: () => boolean = () => true,
): Promise<Load> {
  const agent = new Agent({ keepAlive: true, maxSockets: callers })
  const begin = performance.now()
  const end = begin + seconds * 1000
  const times: number[] = []
  let number = 0
  const caller = async () => {
    while (performance.now() < end && goesOn()) {
      const start = performance.now()
      await call(url, next(number++), agent)
      times.push(performance.now() - start)
    }
  }
  await Promise.all(Array.from({ length: callers }, caller))
  agent.destroy()
  times.sort((a, b) => a - b)
  const at = (share: number) => times[Math.floor(times.length * share)] ?? 0
  return {
    perSecond: (times.length / (performance.now() - begin)) * 1000,
    median: at(0.5),
    p99: at(0.99),
    longest: times.at(-1) ?? 0,
  }
}

/** Median milliseconds of each kind of call; they take turns, so that all have the same luck. */
export async function takingTurns(
  url: string,
  rounds: number,
  kinds: readonly ((round: number) => Call)[],
): Promise<number[]> {
  const timed = kinds.map((next) => ({ next, times: [] as number[] }))
  for (let round = 0; round < rounds; round++) {
    for (const { next, times } of timed) {
      const begin = performance.now()
      await call(url, next(round))
      times.push(performance.now() - begin)
    }
  }
  return timed.map(({ times }) => median(times))
}

/** Fails for any answer but the expected one: a fast refusal is no result. */
export function call(
  url: string,
  { method = 'GET', path, cookie = '', body, status, address }: Call,
  agent?: Agent,
) {
  const headers = { cookie, ...(address && { 'x-forwarded-for': address }) }
  return new Promise<string>((resolve, reject) => {
    const sent = request(`${url}${path}`, { method, agent, headers }, (response) => {
      let text = ''
      response.setEncoding('utf8')
      response.on('data', (part) => {
        text += part
      })
      response.on('end', () =>
        (status ? [status] : [200, 204]).includes(response.statusCode ?? 0)
          ? resolve(text)
          : reject(new Error(`${method} ${path}: ${response.statusCode} ${text}`)),
      )
      response.on('error', reject)
    })
    sent.on('error', reject)
    // A refusal comes while the body is still on its way, and the backend may hang up on the rest.
    sent.once('socket', (socket) => {
      if (status !== 413) return
      socket.on('error', () => undefined)
      sent.once('response', (response) => response.once('end', () => socket.destroy()))
    })
    sent.end(body === undefined || body instanceof Uint8Array ? body : JSON.stringify(body))
  })
}
