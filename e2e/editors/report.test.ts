import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { lookAtPicture, savedReport } from '../support/reportFile.ts'
import { test } from '../support/sheetTest.ts'
import { waitFor } from '../support/waitFor.ts'

const SMALL = { page: 'report', samples: 'empty', unpainted: '' }
/** In pixels of the cover: inside the vane of our mark, and inside any square logo. */
const LOGO_POINT = [270, 254] as const

const press = (page: Page) => () => page.getByRole('button', { name: 'Export' }).click()
const svg = (content: string) =>
  `data:image/svg+xml,<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 9 9">${content}</svg>`

test.for([
  ['empty', 4, '2480 × 3508'],
  ['interface', 7, '3508 × 2480'],
] as const)('saves a picture for each page: %s', async ([samples, count, size], { openSheet }) => {
  const page = await openSheet({ ...SMALL, samples })
  const { name, pictures } = await savedReport(page, press(page))
  expect(name).toMatch(/^quorvane-category-Partner-API-\d{8}-\d{4}\.pdf$/)
  expect(pictures).toHaveLength(count)
  expect(await lookAtPicture(page, pictures[0], ...LOGO_POINT)).toEqual({ size, colour: '#00f' })
  // One surface serves all pages, and none shows through on the next.
  expect(await lookAtPicture(page, pictures[1], 160, 560)).toEqual({ size, colour: '#fff' })
  await waitFor(() => expect(page.workers()).toEqual([]))
})

test.for([
  ['an SVG without a size', svg('<rect width="9" height="9" fill="red"/>'), true],
  ['a broken picture', 'data:image/png;base64,AAAA', false],
  ['another address', 'https://logo.example/logo.png', false],
] as const)('takes %s as the logo, or does without', async ([, logo, isShown], { openSheet }) => {
  const page = await openSheet({ ...SMALL, logo })
  const asked: string[] = []
  page.on('request', (request) => asked.push(request.url()))
  const { pictures } = await savedReport(page, press(page))
  const { colour } = await lookAtPicture(page, pictures[0], ...LOGO_POINT)
  expect(colour === '#f00').toBe(isShown)
  expect(asked.filter((address) => address.startsWith('https:'))).toEqual([])
})

test('saves nothing after a failure, and works again', async ({ openSheet }) => {
  const page = await openSheet(SMALL)
  let downloads = 0
  page.on('download', () => downloads++)

  await page.route('**/pagePictures.worker*', (route) => route.abort(), { times: 1 })
  await press(page)()
  await page.getByText('PDF 렌더링 컨텍스트를 만들지 못했습니다.').waitFor()

  await page.evaluate(() => {
    const { arrayBuffer } = Blob.prototype
    Blob.prototype.arrayBuffer = () => {
      Blob.prototype.arrayBuffer = arrayBuffer
      return Promise.reject(new DOMException('', 'NotReadableError'))
    }
  })
  await press(page)()
  await page.getByText('PDF 이미지 데이터를 만들지 못했습니다.').waitFor()
  await waitFor(() => expect(page.workers()).toEqual([]))

  await savedReport(page, press(page))
  expect(downloads).toBe(1)
})
