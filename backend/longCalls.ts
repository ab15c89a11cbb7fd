// Runs in threads of its own and does the calls and jobs that would keep others waiting.
import { parentPort, workerData } from 'node:worker_threads'
import { answerCall } from './base/answer.ts'
import { CallBody } from './base/body.ts'
import { Database } from './base/database.ts'
import type { Services } from './base/services.ts'
import {
  type FromThread,
  type SentCall,
  type SentJob,
  type ThreadSettings,
  YOUR_TURN,
} from './base/thread.ts'
import { Turns } from './base/turns.ts'
import { runJob } from './git/jobs.ts'
import { routes } from './routes.ts'

const { databaseFile, ...settings }: ThreadSettings = workerData
let beginTurn = () => {}

/** Long calls send events, which the main thread hands on; nothing else leaves from here. */
const services: Services = {
  ...settings,
  database: new Database(databaseFile, async (work) => {
    const begun = new Promise<void>((resolve) => {
      beginTurn = resolve
    })
    tell({ kind: 'WANTS_TURN' })
    await begun
    try {
      return await work()
    } finally {
      tell({ kind: 'TURN_OVER' })
    }
  }),
  clock: () => new Date(),
  hub: {
    send: (...values) => tell({ kind: 'EVENT', values }),
    sendNotifications: (userIds) => tell({ kind: 'NOTIFICATIONS', userIds }),
    open: onlyMainThread,
    endSession: onlyMainThread,
    endUser: onlyMainThread,
    close: onlyMainThread,
  },
  mailer: { delivers: false, send: onlyMainThread },
  keepMail: onlyMainThread,
  limits: {
    take: onlyMainThread,
    tryTake: onlyMainThread,
    giveBack: onlyMainThread,
    prolong: onlyMainThread,
  },
  // The next short call of the window does it.
  renewals: { renewWhenDue: () => null },
  turns: new Turns(),
  jobs: { wake: () => tell({ kind: 'JOB_WAITS' }) },
  log: (line, error) => tell({ kind: 'LOG', line, error }),
}

parentPort?.on('message', (message: SentCall | SentJob | typeof YOUR_TURN) => {
  if (message === YOUR_TURN) beginTurn()
  else if ('jobId' in message) void run(message)
  else void answer(message)
})

async function run({ jobId }: SentJob) {
  await runJob(services, jobId)
  const usage = { queries: 0, milliseconds: 0 }
  tell({ kind: 'ANSWER', status: 204, headers: [], body: new Uint8Array(), usage })
}

async function answer({ method, path, url, headers, body, bringsOnlyBody, ...call }: SentCall) {
  const route = routes.find((one) => one.method === method && one.path === path)
  if (!route) throw new Error(`No route: ${method} ${path}`)
  let bodyValue: unknown
  const readBody = async () => {
    bodyValue = route.readBody(body)
    return new Response(null, { status: 204 })
  }
  const usage = { queries: 0, milliseconds: 0 }
  const response = await answerCall(bringsOnlyBody ? { ...route, answer: readBody } : route, {
    ...call,
    services,
    usage,
    url: new URL(url),
    headers: new Headers([...headers]),
    body: new CallBody(body),
    isAdmitted: true,
    gone: () => new AbortController().signal,
    answered: () => ({ over: Promise.resolve(), hurry: () => {} }),
  })
  const bytes = new Uint8Array(await response.arrayBuffer())
  const { status } = response
  const answered = { status, headers: [...response.headers], body: bytes, usage, bodyValue }
  tell({ kind: 'ANSWER', ...answered }, bytes.buffer)
}

function tell(message: FromThread, ...moved: ArrayBuffer[]) {
  parentPort?.postMessage(message, moved)
}

function onlyMainThread(): never {
  throw new Error('Only the main thread can do this.')
}
