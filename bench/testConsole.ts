// How long the API test console needs for a huge answer, and how long the page stands still for it.
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import type { Page } from 'playwright-core'
import { startBackend } from '../e2e/support/backend.ts'
import { startDesktop } from '../e2e/support/desktop.ts'
import { openMenu } from '../e2e/support/docsPage.ts'
import { signUp } from '../e2e/support/users.ts'
import { against } from './editors/drawnTime.ts'
import { median } from './support/times.ts'

const RUNS = 5

type Times = Record<'shown' | 'whole' | 'pause', number>

const filled = (piece: string, megabytes: number) =>
  piece.repeat((megabytes * 1_000_000) / Buffer.byteLength(piece))
const BODIES: Record<string, (megabytes: number) => string> = {
  html: (size) => filled('<p class="order">주문이 접수되었습니다 order 17</p>', size),
  json: (size) => `[${filled('{"id":9007199254740993123,"name":"김하늘","paid":true},', size)}0]`,
}

// Made beforehand: that is no time of the console's.
const answers = new Map(
  Object.entries(BODIES).flatMap(([kind, bodyOf]) =>
    [0.01, 1, 10].map((size) => [`/${kind}/${size}`, Buffer.from(bodyOf(size))]),
  ),
)
const server = createServer(({ url = '' }, answer) => answer.end(answers.get(url)))
await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
const origin = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
const backend = await startBackend()
const desktop = await startDesktop(backend.url)
try {
  const { page } = desktop
  await signUp(backend, page)
  await openMenu(page, 'API 테스트')
  // The first answer also loads the editor.
  await measure(page, `${origin}/json/0.01`)
  for (const kind of Object.keys(BODIES)) {
    const small = await medians(page, `${origin}/${kind}/1`)
    const { shown, whole, pause } = await medians(page, `${origin}/${kind}/10`)
    console.log(
      `10 MB of ${kind}: shown after ${shown} ms (at most 2,000), whole after ${whole} ms`,
    )
    console.log(`  longest pause ${against(pause, small.pause, '1 MB', 3)}`)
  }
} finally {
  await desktop.end()
  await backend.end()
  server.close()
}

async function medians(page: Page, url: string) {
  const runs: Times[] = []
  for (let run = 0; run < RUNS; run += 1) runs.push(await measure(page, url))
  const of = (name: keyof Times) => median(runs.map((times) => times[name]))
  return { shown: of('shown'), whole: of('whole'), pause: of('pause') }
}

async function measure(page: Page, url: string) {
  await page.getByRole('button', { name: '새 요청 추가' }).click()
  await page.getByLabel('요청 URL').fill(url)
  return await page.getByRole('button', { name: '보내기' }).evaluate(sendAndWatch)
}

async function sendAndWatch(button: HTMLElement) {
  const nextFrame = () => new Promise((resolve) => requestAnimationFrame(resolve))
  await nextFrame()
  const start = performance.now()
  const times: Times = { shown: 0, whole: 0, pause: 0 }
  button.click()
  while (times.whole === 0) {
    const editor = document.querySelector('.app-code-view > .cm-editor')
    const isWhole = editor?.ariaBusy === 'false'
    const before = performance.now()
    await nextFrame()
    const now = performance.now()
    times.pause = Math.max(times.pause, now - before)
    if (editor) times.shown ||= Math.round(now - start)
    if (isWhole) times.whole = Math.round(now - start)
  }
  return times
}
