// Runs in processes of its own and does the calls and jobs that would keep others waiting.
import { Worker } from 'node:worker_threads'
import { runJob } from './git/jobs.ts'
import { answerCall } from './http/answer.ts'
import { CallBody } from './http/body.ts'
import { MainProcess } from './processes/mainProcess.ts'
import type { SentCall, SentJob, ToProcess } from './processes/messages.ts'
import { routes } from './routes.ts'

// In a thread, since this one may be busy for minutes when the main process ends, and hold the turn to write.
new Worker(
  `new (require('node:net').Socket)({ fd: 0 })
    .once('close', () => process.kill(process.pid, 'SIGKILL')).resume()`,
  { eval: true },
)
// They reach the main process, too, which lets end what is being stored.
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => {})

const main = new MainProcess(JSON.parse(process.argv[2] ?? ''))
/** Of the call that follows. */
let body: Uint8Array[] = []

process.on('message', (message: ToProcess) => {
  switch (message.kind) {
    case 'SLICE':
      body.push(...message.pieces)
      return
    case 'CALL':
      return void answer(message)
    case 'JOB':
      return void run(message)
    default:
      return main.hear(message)
  }
})

async function run({ jobId }: SentJob) {
  main.beginWork()
  await runJob(main.services, jobId)
  await main.answer(new Response(null, { status: 204 }))
  await main.endWork()
}

async function answer({ method, path, url, headers, bringsOnlyBody, ...call }: SentCall) {
  const route = routes.find((one) => one.method === method && one.path === path)
  if (!route) throw new Error(`No route: ${method} ${path}`)
  const sent = body
  body = []
  let bodyValue: unknown
  const readBody = async () => {
    bodyValue = route.readBody(sent)
    return new Response(null, { status: 204 })
  }
  let leave = () => {}
  const answered = new Promise<void>((resolve) => {
    leave = resolve
  })
  const response = await answerCall(bringsOnlyBody ? { ...route, answer: readBody } : route, {
    ...call,
    services: main.services,
    usage: main.beginWork(),
    url: new URL(url),
    headers: new Headers([...headers]),
    body: new CallBody(sent),
    isAdmitted: true,
    gone: () => new AbortController().signal,
    answered: () => ({ over: answered, taken: () => 0, hangUp: () => {} }),
  })
  await main.answer(response, bodyValue)
  leave()
  await main.endWork()
}
