import { expect } from 'vitest'
import { PUBLIC_WEB_ORIGIN } from '../contract/constants.ts'
import { listPublishedPosts } from '../site/blog/posts.ts'
import { comesToLife } from './support/comesToLife.ts'
import { test as base } from './support/test.ts'
import { waitFor } from './support/waitFor.ts'

const TOPIC = '/api-document-sharing'
const GUIDE = '/guides/ai-openapi-import'
const POST = '/blog/what-is-api/'

/** On a machine whose clock stands before the posts, the build wrote none. */
const HAS_POST = listPublishedPosts(new Date()).some(({ slug }) => POST.includes(slug))

const test = base.extend('open', ({ backend, openPage }) => async (path: string) => {
  const page = await openPage({ reducedMotion: 'reduce' })
  await page.route(`${PUBLIC_WEB_ORIGIN}/**`, (route) => route.abort())
  await page.goto(backend.url + path, { waitUntil: 'networkidle' })
  return page
})

test.for([
  [TOPIC, '앱 다운로드', '#download', 80],
  [GUIDE, '앱 다운로드', '#download', 80],
  [POST, '앱 다운로드', '#download', 80],
  [GUIDE, '03. ', '#import', 24],
  [POST, '2. 요청', '#section-2', 104],
] as const)('on %s, "%s" ends with %s in its place', async (row, { open, skip }) => {
  const [path, name, target, top] = row
  skip(path === POST && !HAS_POST)
  const page = await open(path)
  await page.getByRole('link', { name }).first().click()
  await page.waitForURL((url) => url.hash === target)
  await waitFor(async () =>
    expect((await page.locator(target).boundingBox())?.y).toBeCloseTo(top, -1),
  )
})

test('a guide keeps as much room for a picture as it needs', async ({ open }) => {
  const picture = (await open(GUIDE)).locator('figure img').first()
  await picture.scrollIntoViewIfNeeded()
  const { declared, real } = await picture.evaluate(async (image: HTMLImageElement) => {
    await image.decode()
    return {
      declared: `${image.getAttribute('width')} ${image.getAttribute('height')}`,
      real: `${image.naturalWidth} ${image.naturalHeight}`,
    }
  })
  expect(declared).toBe(real)
})

test('a topic enlarges the picture that was pressed, until a press beside it', async ({ open }) => {
  const page = await open(TOPIC)
  await comesToLife(page)
  const pictures = page.getByRole('button', { name: 'API 문서 배포와 공유 화면 크게 보기' })
  const enlarged = page.getByRole('dialog').getByRole('img')
  for (const [index, name] of ['customer-share', 'deployment-management'].entries()) {
    await pictures.nth(index).click()
    await enlarged.click()
    expect(await enlarged.getAttribute('src')).toContain(name)
    await page.mouse.click(2, 2)
    await enlarged.waitFor({ state: 'hidden' })
  }
})

test('a prompt is copied also where pages have no clipboard, as without HTTPS', async ({
  site,
  openPage,
}) => {
  const page = await openPage({ baseURL: 'http://docs.example' })
  await page.route('http://docs.example/**', async (route) => {
    const { pathname } = new URL(route.request().url())
    await route.fulfill({ response: await route.fetch({ url: new URL(pathname, site.url).href }) })
  })
  await page.goto(GUIDE)
  await comesToLife(page)
  expect(await page.evaluate(() => 'clipboard' in navigator)).toBe(false)
  const button = page.getByRole('button', { name: '프롬프트 복사' })
  await button.click()
  await page.getByText('프롬프트를 복사했습니다.').waitFor()
  expect(await button.evaluate((element) => element === document.activeElement)).toBe(true)

  const prompt = await page.getByLabel('복사 가능한 OpenAPI 작성 프롬프트').textContent()
  await page.goto('/tools/json-formatter')
  const editor = page.locator('.cm-content')
  await editor.click()
  await page.keyboard.press('Control+v')
  expect(await editor.innerText()).toContain(prompt?.slice(0, 40))
})

test('the blog answers with and without a slash, and a missing post with its own page', async ({
  backend,
}) => {
  const read = async (path: string) => {
    const answer = await fetch(backend.url + path)
    return { status: answer.status, html: await answer.text() }
  }
  for (const path of HAS_POST ? ['/blog/', POST] : ['/blog/']) {
    const written = await read(path)
    expect(written.status).toBe(200)
    expect(await read(path.slice(0, -1))).toEqual(written)
  }
  const { status, html } = await read('/blog/no-such-post/')
  expect(status).toBe(404)
  expect(html).toContain('<h1>글을 찾을 수 없습니다.</h1>')
  expect(html).toContain('<meta name="robots" content="noindex, follow">')
})

test('a file of an article is saved, not shown', async ({ backend }) => {
  const path = '/blog/downloads/api-tools-guide/api-tool-checklist.md'
  const { headers } = await fetch(backend.url + path, { method: 'HEAD' })
  expect(headers.get('content-type')).toBe('text/markdown; charset=utf-8')
  expect(headers.get('content-disposition')).toBe('attachment')
})
