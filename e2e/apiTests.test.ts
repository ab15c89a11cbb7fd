import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect } from 'vitest'
import { openMenu } from './support/docsPage.ts'
import { test } from './support/test.ts'
import { waitFor } from './support/waitFor.ts'

/** Requests for `/waits`, which never get an answer. */
const waiting = new Set<string>()
/** The end may not stand in a script as it is. */
const longBody = (path: string) =>
  `${path} "한😀\\\n`.repeat(100_000) + `${path} \`"\${a}\\`.repeat(20_000)
const server = createServer((request, answer) => {
  const path = request.url ?? ''
  if (path === '/open') answer.setHeader('Access-Control-Allow-Origin', '*').end('open to all')
  else if (path === '/moved') answer.writeHead(302, { Location: '/new' }).end()
  else if (path === '/large') answer.end(Buffer.alloc(10 * 1024 * 1024 + 1))
  else if (path.startsWith('/long')) answer.end(longBody(path))
  else {
    waiting.add(path)
    answer.on('close', () => waiting.delete(path))
  }
})
let url: string

beforeAll(async () => {
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  url = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
})

afterAll(() => {
  server.closeAllConnections()
  server.close()
})

test('an API test reaches a server on this computer and shows its answer as it is', async ({
  desktop: { page },
}) => {
  const [moved, large] = await send(page, ['/moved', '/large'])
  expect(moved).toMatchObject({ statusCode: 302, finalUrl: `${url}/moved` })
  expect(large).toBe('응답 본문이 10MB 제한을 초과했습니다.')
})

test('without the application, the page itself reaches the own network', async ({
  backend,
  openPage,
}) => {
  const page = await openPage()
  await page.goto(`${backend.url}/demo`)
  await openMenu(page, 'API 테스트')
  await page.getByRole('button', { name: '새 요청 추가', exact: true }).click()
  await page.getByLabel('요청 URL').fill(`${url.replace('127.0.0.1', 'api.localhost')}/open`)
  await page.getByRole('button', { name: '보내기', exact: true }).click()
  await page.getByText('open to all').waitFor()
})

test('long answers that arrive together each reach the page whole', async ({ desktop }) => {
  const paths = ['/long/1', '/long/22', '/long/333']
  const answers = await send(desktop.page, [...paths, '/moved'])
  const isWhole = paths.map((path, index) => {
    const answer = answers[index]
    return typeof answer === 'object' && answer.body === longBody(path)
  })
  expect(isWhole).toEqual([true, true, true])
  expect(answers.at(-1)).toMatchObject({ statusCode: 302 })
})

test('eight API tests run at once, and none outlives the application', async ({ openDesktop }) => {
  const desktop = await openDesktop()
  const paths = Array.from({ length: 8 }, (_, index) => `/waits/${index}`)
  const running = send(desktop.page, paths).catch(() => {})
  await waitFor(() => expect(waiting.size).toBe(8))
  const [ninth] = await send(desktop.page, ['/moved'])
  expect(ninth).toBe('실행 중인 요청이 너무 많습니다. 잠시 후 다시 시도해 주세요.')
  await desktop.quit()
  await waitFor(() => expect(waiting.size).toBe(0))
  await running
})

/** The answers, or the messages of those that failed. */
function send(page: Page, paths: readonly string[]) {
  return page.evaluate(
    async (addresses) =>
      await Promise.all(
        addresses.map((address) =>
          window.quorvaneDesktop
            ?.executeEndpointTest({ method: 'GET', url: address, headers: [], body: '' })
            .catch((error: Error) => error.message),
        ),
      ),
    paths.map((path) => url + path),
  )
}
