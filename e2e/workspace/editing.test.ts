import type { Locator, Page } from 'playwright-core'
import { expect } from 'vitest'
import type { Category, CategoryDetail } from '../../contract/api/categories.ts'
import type { DocumentDetail, DocumentSaveBody } from '../../contract/api/documents.ts'
import { DOCUMENTS } from '../../demo/story/documents.ts'
import { manyFieldRows } from '../../ui/editors/sheet/sampleApiForm.ts'
import { manyBlocks } from '../../ui/editors/sheet/sampleGuideMarkup.ts'
import { buildDocumentBody } from '../../ui/model/payload.ts'
import { aDocumentForm } from '../../ui/model/testing/forms.ts'
import { parseXmlNodesOrEmpty } from '../../ui/model/xml/storedXml.ts'
import { call } from '../support/api.ts'
import { atRest } from '../support/atRest.ts'
import { composeKorean } from '../support/composeKorean.ts'
import {
  action,
  addDocument,
  beginNewDocument,
  destroy,
  edit,
  enterNewTeam,
  holdsWindow,
  listed,
  open,
  openMenu,
  personalWorkspace,
  question,
  requestReview,
  tab,
  titleField,
  told,
  unfoldTree,
  workArea,
} from '../support/docsPage.ts'
import { gate } from '../support/gate.ts'
import { test } from '../support/test.ts'
import { signIn } from '../support/users.ts'
import { waitFor } from '../support/waitFor.ts'

const SAVED = '문서가 저장되었습니다.'

async function save(page: Page): Promise<DocumentSaveBody> {
  const request = page.waitForRequest((one) => one.method() === 'PUT')
  await action(page, '저장').click()
  await told(page, SAVED)
  return (await request).postDataJSON()
}

test('a document of each kind loses nothing by being edited, saved and opened again', async ({
  desktop: { page },
  user: _,
}) => {
  const workspace = await personalWorkspace(page)
  const titles = [
    '주문 동기화 작업 생성',
    '정산 XML 검증',
    '거래처 정보 인터페이스',
    '파트너 API 연동 시작 가이드',
  ]
  const samples = DOCUMENTS.filter(({ body }) => titles.includes(body.title))
  expect(samples).toHaveLength(titles.length)
  for (const { body } of samples) {
    const { id } = await addDocument(page, workspace, body)
    await edit(page, body.title)
    for (const field of (await workArea(page).getByRole('textbox').all()).slice(0, 5)) {
      await field.click()
    }
    expect(await holdsWindow(page)).toBe(false)
    await titleField(page).fill(`${body.title} 2`)
    const first = await save(page)

    await page.reload()
    await edit(page, `${body.title} 2`)
    await titleField(page).fill(body.title)
    const second = await save(page)
    const changed = { title: body.title, expectedLatestVersionNumber: 2 }
    expect(second.document).toEqual({ ...first.document, ...changed })

    const versions = await call<{ id: number }[]>(page, 'GET', `/api/documents/${id}/versions`)
    const [last, , original] = await Promise.all(
      versions.map((one) =>
        call<DocumentDetail>(page, 'GET', `/api/documents/${id}/versions/${one.id}`),
      ),
    )
    const rowsOf = (version?: DocumentDetail) => [
      version?.pathParameters,
      version?.queryParameters,
      version?.headers,
      version?.requestFields,
      version?.responseFields,
      version?.errorResponses.map(({ title, fields }) => [title, fields]),
    ]
    expect(rowsOf(last)).toEqual(rowsOf(original))
  }
})

test('a message takes no room from a long title', async ({ desktop: { page }, user: _ }) => {
  const title = 'Payment methods that a shopper may use, '.repeat(4).trim()
  const place = () => workArea(page).getByRole('heading', { name: title }).first().boundingBox()
  await addDocument(page, await personalWorkspace(page), { title: 'Payment methods' })
  await edit(page, 'Payment methods')
  await titleField(page).fill(title)
  await save(page)
  const beside = await place()
  await page.reload()
  await openMenu(page, 'API 문서')
  await open(page, title)
  expect(await place()).toEqual(beside)
})

test('a first category is made, filled, saved, opened again and deleted', async ({
  desktop: { page },
  user: _,
}) => {
  const path = `/api/workspaces/${(await personalWorkspace(page)).id}/categories`
  const field = (name: string) => workArea(page).getByRole('textbox', { name, exact: true })
  await openMenu(page, 'API 문서')
  await action(page, '카테고리 만들기').click()
  await field('안내문 작성').click()
  expect(await holdsWindow(page)).toBe(false)
  await page.keyboard.type('Read me')
  await field('카테고리 이름').fill('Orders')
  await field('기본 URL').fill('https://shop.example')
  await action(page, '헤더 추가').click()
  await workArea(page).locator('td input:focus').fill('X-Team')
  await action(page, '카테고리 설정 저장').click()
  await told(page, '카테고리 변경사항이 저장되었습니다.')
  expect(await holdsWindow(page)).toBe(false)
  const [row] = await call<Category[]>(page, 'GET', path)
  expect(await call<CategoryDetail>(page, 'GET', `${path}/${row?.id}`)).toMatchObject({
    name: 'Orders',
    baseUrl: 'https://shop.example',
    headers: [{ keyName: 'X-Team' }],
    guideContent: '<p>Read me</p>',
  })

  await page.reload()
  await openMenu(page, 'API 문서')
  await open(page, 'Orders')
  await field('안내문 작성').getByText('Read me').click()
  await action(page, '카테고리 설정 저장').click()
  await told(page, '변경된 내용이 없어 카테고리를 다시 저장하지 않았습니다.')
  await destroy(page, '카테고리 삭제')
  await told(page, '카테고리가 없습니다.')
})

test('Korean typed beyond the edge of a code block arrives whole, and in sight', async ({
  desktop: { page },
  user: _,
}) => {
  const content = `<pre><code>${'x'.repeat(200)}</code></pre>`
  const guide = { title: 'Guide', documentType: 'TEXT', content } as const
  await addDocument(page, await personalWorkspace(page), guide)
  await edit(page, 'Guide')
  await workArea(page).locator('.guide-block-opener').click()
  const code = workArea(page).locator('.ProseMirror pre')
  await code.click()
  await page.keyboard.press('End')
  await composeKorean(page)
  expect(await code.textContent()).toMatch(/x한글$/)
  expect(await code.evaluate(({ scrollLeft }) => scrollLeft)).toBeGreaterThan(0)
})

test('what is typed during a slow save stays, with its caret, and is unsaved', async ({
  desktop: { page },
  user: _,
}) => {
  const { id } = await addDocument(page, await personalWorkspace(page), { title: 'Orders' })
  await edit(page, 'Orders')
  await titleField(page).fill('Orders!')
  const answer = gate()
  await page.route(`**/api/documents/${id}`, (route) => answer.opened.then(() => route.continue()))
  await action(page, '저장').click()
  await titleField(page).press('End')
  await page.keyboard.press('ArrowLeft')
  await page.keyboard.type('0123456789')
  answer.open()
  await told(page, SAVED)
  await page.keyboard.type('+')
  expect(await titleField(page).inputValue()).toBe('Orders0123456789+!')
  expect(await holdsWindow(page)).toBe(true)
  expect((await save(page)).document).toMatchObject({ expectedLatestVersionNumber: 2 })
})

const LONG_BODIES = {
  table: {
    body: { requestBodyFormat: 'JSON', requestBodyFields: manyFieldRows(500) },
    fieldIn: (area: Locator) => area.getByLabel('customer 예시').nth(4),
  },
  tree: {
    body: {
      requestBodyFormat: 'XML',
      requestXmlNodes: parseXmlNodesOrEmpty(
        `<list>${[...Array(300).keys()].map((id) => `<item><id>no ${id}\nof 300</id></item>`).join('')}</list>`,
      ),
    },
    fieldIn: (area: Locator) => area.locator('textarea', { hasText: 'no 90' }),
  },
} as const

test.for(['table', 'tree'] as const)(
  'far down a long %s, the caret outlives what another window saves',
  async (name, { desktop: { page }, user: _ }) => {
    const { body, fieldIn } = LONG_BODIES[name]
    const bodyOf = (title: string) =>
      buildDocumentBody(aDocumentForm({ title, method: 'POST', ...body }))
    const { id, status, categoryId, sortOrder, latestVersionNumber } = await addDocument(
      page,
      await personalWorkspace(page),
      bodyOf('Orders'),
    )
    await edit(page, 'Orders')
    await workArea(page)
      .locator('.docs-content-area')
      .evaluate((pane) => pane.scrollBy(0, 9000))
    await fieldIn(workArea(page)).click()
    await page.keyboard.press('Control+Home')
    const caret = () =>
      page.evaluate(() => {
        const field = document.activeElement as HTMLInputElement
        return [Math.round(field.getBoundingClientRect().top), field.value, field.selectionStart]
      })
    const before = await caret()
    expect(before).toEqual([expect.any(Number), expect.any(String), 0])
    const nextKey = await page.evaluateHandle(whereNextKeyGoes)

    const expectedLatestVersionNumber = latestVersionNumber
    const place = { status, categoryId, sortOrder }
    await call(page, 'PUT', `/api/documents/${id}`, {
      document: { ...bodyOf('All orders'), ...place, expectedLatestVersionNumber },
      versionComment: null,
    })
    expect(await nextKey.evaluate(({ text }) => text)).toBe(before[1])
    expect(await titleField(page).inputValue()).toBe('All orders')
    await waitFor(async () => expect(await caret()).toEqual(before))
  },
)

/** Runs in the page: the text that has the caret right after the focused field was taken away. */
function whereNextKeyGoes() {
  const field = document.activeElement
  const text = new Promise((resolve) => {
    const observer = new MutationObserver(() => {
      if (field?.isConnected) return
      observer.disconnect()
      setTimeout(() => resolve((document.activeElement as HTMLInputElement).value))
    })
    observer.observe(document, { childList: true, subtree: true })
  })
  return { text }
}

test('deep in a long guide, the same block stays in sight when another window saves', async ({
  desktop: { page },
  user: _,
}) => {
  const workspace = await personalWorkspace(page)
  const guide = { title: 'Guide', documentType: 'TEXT', content: manyBlocks(100) } as const
  const document = await addDocument(page, workspace, guide)
  await edit(page, 'Guide')
  const pane = workArea(page).locator('.docs-content-area')
  const seen = () =>
    pane.evaluate((box) => {
      const { left, top } = box.getBoundingClientRect()
      const hit = globalThis.document.elementFromPoint(left + 300, top + 400)
      return [...box.querySelectorAll('.guide-block')].findIndex((block) => block.contains(hit))
    })
  await pane.hover()
  while ((await seen()) < 70) await page.mouse.wheel(0, 1000)
  const before = await atRest(page, seen)

  const expectedLatestVersionNumber = document.latestVersionNumber
  await call(page, 'PUT', `/api/documents/${document.id}`, {
    document: { ...document, title: 'All guides', expectedLatestVersionNumber },
    versionComment: null,
  })
  await waitFor(async () => expect(await titleField(page).inputValue()).toBe('All guides'))
  await waitFor(async () => expect(await seen()).toBe(before))
})

test.for(['guide', 'category'] as const)(
  'the caret in the formatted text of a %s stays, and in its place, when another window saves',
  async (kind, { desktop: { page }, user: _ }) => {
    const workspace = await personalWorkspace(page)
    const line = workArea(page).locator('.ProseMirror p').last()
    const saveElsewhere = {
      async guide() {
        const section = (title: string) =>
          `<section data-text-block="section"><h2>${title}</h2></section>`
        // The last block of a run.
        const body = `${section('Ours').repeat(19)}<p>a text</p>`
        const guide = { title: 'Guide', documentType: 'TEXT', content: body } as const
        const document = await addDocument(page, workspace, guide)
        await edit(page, 'Guide')
        await workArea(page).locator('.guide-block-opener').last().click()
        const expectedLatestVersionNumber = document.latestVersionNumber
        const content = section('Theirs') + body
        return () =>
          call(page, 'PUT', `/api/documents/${document.id}`, {
            document: { ...document, content, expectedLatestVersionNumber },
            versionComment: null,
          })
      },
      async category() {
        const path = `/api/workspaces/${workspace.id}/categories`
        const { id } = await call<Category>(page, 'POST', path, { name: 'Shop' })
        await call(page, 'PUT', `${path}/${id}/guide`, {
          guideContent: '<p>a text</p>'.repeat(60),
        })
        await openMenu(page, 'API 문서')
        await open(page, 'Shop')
        const headers = [{ keyName: 'Theirs', valueExample: '', description: '', sortOrder: 0 }]
        return () => call(page, 'PUT', `${path}/${id}/settings`, { baseUrl: '', headers })
      },
    }
    const save = await saveElsewhere[kind]()
    await line.click({ position: { x: 1, y: 9 } })
    const place = await line.boundingBox()
    await save()
    await workArea(page)
      .locator('.guide-block-preview:has-text("Theirs"), input[value="Theirs"]')
      .waitFor()
    await waitFor(async () => expect(await line.boundingBox()).toEqual(place))
    await page.keyboard.type('not ')
    expect(await line.innerText()).toBe('not a text')
    expect(await holdsWindow(page)).toBe(true)
  },
)

test('an undo changes the text that has the focus, and nothing where none has it', async ({
  desktop: { page },
  user: _,
}) => {
  const workspace = await personalWorkspace(page)
  const names = ['Cart', 'Pay']
  for (const title of names) await addDocument(page, workspace, { title })
  await openMenu(page, 'API 문서')
  for (const name of names) await open(page, name)
  const title = titleField(page)
  const description = workArea(page).getByLabel('문서 설명')
  for (const name of names) {
    await tab(page, name).click()
    await action(page, '수정 시작').click()
    await description.click()
    await page.keyboard.type('about')
  }
  for (const name of names) {
    await tab(page, name).click()
    await waitFor(async () => expect(await title.inputValue()).toBe(name))
    await title.press('End')
    await page.keyboard.type('s')
  }
  await tab(page, 'Cart').click()
  for (const [keys, text] of [
    ['Control+z', 'Cart'],
    ['Control+z', 'Cart'],
    ['Control+y', 'Carts'],
  ] as const) {
    await title.press(keys)
    expect(await title.inputValue()).toBe(text)
  }
  await tab(page, 'Pay').click()
  await title.press('Control+z')
  await action(page, '파라미터 추가').click()
  await workArea(page).getByTitle('필드 삭제').click()
  await page.keyboard.press('Control+z')
  expect(await title.inputValue()).toBe('Pay')
  expect(await description.inputValue()).toBe('about')
})

test('every way out of unsaved edits asks once, and a no leaves them', async ({
  desktop: { page },
  user: _,
}) => {
  const workspace = await personalWorkspace(page)
  await addDocument(page, workspace, { title: 'Other' })
  await addDocument(page, workspace, { title: 'First' })
  const category = { name: 'Shop', parentId: null }
  await call(page, 'POST', `/api/workspaces/${workspace.id}/categories`, category)
  await edit(page, 'First')
  await titleField(page).fill('Orders')
  await save(page)

  const dialog = page.getByRole('dialog')
  const heading = (name: string) => workArea(page).getByRole('heading', { name, exact: true })
  const ways: Record<string, [leave: () => Promise<void>, arrive: () => Promise<void>]> = {
    'another document': [() => listed(page, 'Other').click(), () => heading('Other').waitFor()],
    'the same document': [() => listed(page, 'Orders').click(), () => heading('Orders').waitFor()],
    'a category': [() => listed(page, 'Shop').click(), () => heading('Shop').waitFor()],
    'a new document': [
      () => beginNewDocument(page),
      async () => {
        await dialog.getByRole('button', { name: '일반 문서' }).click()
        await waitFor(async () => expect(await titleField(page).inputValue()).toContain('새 일반'))
      },
    ],
    'the end of its tab': [
      async () => {
        await tab(page, 'Orders').hover()
        await tab(page, 'Orders').locator('..').locator('.app-recent-tab-close').click()
      },
      () => tab(page, 'Orders').waitFor({ state: 'detached' }),
    ],
    'a restored version': [
      async () => {
        await action(page, '버전 보기').click()
        await dialog.getByRole('button', { name: /^v1/ }).click()
        await dialog.getByRole('button', { name: '선택 버전 복원' }).click()
        await dialog.getByRole('button', { name: '이 버전으로 복원' }).click()
      },
      () => heading('First').waitFor(),
    ],
  }
  for (const [way, [leave, arrive]] of Object.entries(ways)) {
    await edit(page, 'Orders')
    await titleField(page).fill(way)
    await action(page, '뒤로가기').click()
    await told(page, '저장하지 않은 변경사항이 있습니다.')
    await leave()
    await question(page).getByRole('button', { name: '취소' }).click()
    await question(page).waitFor({ state: 'detached' })
    if (await dialog.isVisible()) await dialog.getByRole('button', { name: '닫기' }).first().click()
    await action(page, '수정 시작').click()
    expect(await titleField(page).inputValue()).toBe(way)

    await action(page, '뒤로가기').click()
    await leave()
    await question(page)
      .getByRole('button', { name: /이동|닫기/ })
      .last()
      .click()
    await arrive()
    await question(page).waitFor({ state: 'detached' })
    expect([way, await holdsWindow(page)]).toEqual([way, false])
  }
})

test.for(['PERSONAL', 'TEAM'])(
  'what is typed in one page comes back when its document is chosen in another (%s)',
  async (scope, { desktop: { page }, user: _ }) => {
    const isTeam = scope === 'TEAM'
    const workspace = isTeam ? await enterNewTeam(page) : await personalWorkspace(page)
    for (const title of ['Orders', 'Other']) await addDocument(page, workspace, { title })
    await openMenu(page, 'API 문서')
    await open(page, 'Other')
    await edit(page, 'Orders')
    await titleField(page).fill('typed')

    await tab(page, 'Other').click()
    await listed(page, 'Orders').click()
    if (isTeam) await action(page, '수정 시작').click()
    await titleField(page).waitFor()
    expect(await titleField(page).inputValue()).toBe('typed')
    await action(page, isTeam ? '수정본 저장' : '저장').click()
    await told(page, '저장되었습니다.')
  },
)

test.for(['nobody', 'another window'])(
  'after a save whose answer was lost, and a save by %s, the next is taken for what it is',
  async (who, { desktop: { page }, secondDesktop: { page: other }, user }) => {
    const { id } = await addDocument(page, await personalWorkspace(page), { title: 'Orders' })
    await edit(page, 'Orders')
    await titleField(page).fill('stored')
    // The browser's own way to be offline lets through what the page reads at once.
    let isOnline = true
    await page.route('**/api/**', async (route) => {
      if (isOnline && route.request().method() !== 'PUT') return route.continue()
      if (isOnline) await route.fetch()
      isOnline = false
      await route.abort()
    })
    await action(page, '저장').click()
    await workArea(page).getByRole('alert').waitFor()
    await titleField(page).fill('typed on')
    await action(page, '저장').click()
    await workArea(page).getByRole('alert').waitFor()

    if (who !== 'nobody') {
      await signIn(other, user)
      await edit(other, 'stored')
      await titleField(other).fill('theirs')
      await save(other)
    }
    await page.unroute('**/api/**')
    await action(page, '저장').click()
    await told(page, who === 'nobody' ? SAVED : '복사해 두고 다시 열어 주세요.')
    const { title } = await call<DocumentDetail>(page, 'GET', `/api/documents/${id}`)
    expect(title).toBe(who === 'nobody' ? 'typed on' : 'theirs')
  },
)

test.for(['PERSONAL', 'TEAM'])(
  'a JSON request without fields is saved, and then one with a field (%s)',
  async (scope, { desktop: { page }, user: _ }) => {
    const isTeam = scope === 'TEAM'
    const { id } = isTeam ? await enterNewTeam(page) : await personalWorkspace(page)
    const body = workArea(page).getByRole('region', { name: '요청 본문', exact: true })
    const store = async () => {
      await action(page, isTeam ? '수정본 저장' : '저장').click()
      await told(page, '저장되었습니다.')
    }
    await openMenu(page, 'API 문서')
    await beginNewDocument(page)
    await page.getByRole('dialog').getByRole('button', { name: 'API 명세' }).click()
    await titleField(page).waitFor()
    await workArea(page).and(page.locator(':focus')).waitFor()
    // The first stop in a new document is its title, which is typed over.
    await page.keyboard.press('Tab')
    await page.keyboard.type('Pay')
    await body.getByText('JSON', { exact: true }).click()
    await store()

    await page.reload()
    await openMenu(page, isTeam ? '변경안' : 'API 문서')
    await listed(page, 'Pay').click()
    if (!isTeam) await action(page, '수정 시작').click()
    await body.getByRole('button', { name: '필드 추가' }).first().click()
    await body.getByLabel('필드 이름').last().fill('amount')
    await store()
    if (isTeam) await requestReview(page, 'please')
    const list = isTeam ? 'drafts' : 'documents'
    const [row] = await call<{ id: number }[]>(page, 'GET', `/api/workspaces/${id}/${list}`)
    const stored = await call<DocumentDetail>(page, 'GET', `/api/${list}/${row?.id}`)
    expect(JSON.parse(stored.requestBodyRaw)).toHaveProperty('amount')
  },
)

test('an imported list of plain values outlives a new title', async ({
  desktop: { page },
  user: _,
}) => {
  const path = `/api/workspaces/${(await personalWorkspace(page)).id}`
  const tags = { type: 'array', items: { type: 'string' }, example: ['a', 'b'] }
  const content = { 'application/json': { schema: { type: 'object', properties: { tags } } } }
  const operation = { requestBody: { content }, responses: { 200: { description: 'ok', content } } }
  const paths = {
    '/orders': { post: { ...operation, summary: 'Orders' } },
    '/other': { post: { ...operation, summary: 'Other' } },
  }
  const file = { content: JSON.stringify({ openapi: '3.0.0', info: { title: 'Shop' }, paths }) }
  const stored = async () => {
    const rows = await call<DocumentDetail[]>(page, 'GET', `${path}/documents`)
    return Promise.all(
      rows.map(({ id }) => call<DocumentDetail>(page, 'GET', `/api/documents/${id}`)),
    )
  }
  await call(page, 'POST', `${path}/imports/openapi/commit`, file)
  const [before] = await stored()
  const move = { categoryId: null, targetIndex: 0, expectedLatestVersionNumber: 1 }
  if (before?.categoryId) await call(page, 'PUT', `/api/documents/${before.id}/move`, move)
  await edit(page, 'Orders')
  await titleField(page).fill('Renamed')
  await save(page)
  const after = (await stored()).find(({ id }) => id === before?.id)
  expect(JSON.parse(after?.requestBodyRaw ?? '')).toEqual({ tags: ['a', 'b'] })
  expect(after?.responseFields).toEqual(before?.responseFields)

  await action(page, '수정 시작').click()
  await titleField(page).fill('Orders')
  await save(page)
  const again = await call(page, 'POST', `${path}/imports/openapi/commit`, file)
  expect(again).toMatchObject({ skippedDocumentCount: 2, updatedDocumentCount: 0 })
})

test('lists that cannot be read show their failure, until the page is shown again', async ({
  desktop: { page },
  user: _,
}) => {
  const lists = '**/api/workspaces/*/categories'
  await page.route(lists, (route) =>
    route.fulfill({ status: 500, json: { message: 'Out of order' } }),
  )
  await openMenu(page, 'API 문서')
  await page.locator('.app-pane-failure').getByText('Out of order').waitFor()
  expect(await page.getByText('카테고리가 없습니다.').count()).toBe(0)
  await page.unroute(lists)
  for (const menu of ['API 테스트', 'API 문서']) await openMenu(page, menu)
  await told(page, '카테고리가 없습니다.')
})

test('the test console gets unsaved edits, with what the categories pass down', async ({
  desktop: { page },
  user: _,
}) => {
  const workspace = await personalWorkspace(page)
  const path = `/api/workspaces/${workspace.id}/categories`
  const shop = await call<Category>(page, 'POST', path, { name: 'Shop' })
  const sales = await call<Category>(page, 'POST', path, { name: 'Sales', parentId: shop.id })
  await call(page, 'PUT', `${path}/${shop.id}/settings`, {
    baseUrl: 'https://shop.example',
    headers: [{ keyName: 'X-Team', valueExample: 'blue', description: '', sortOrder: 0 }],
  })
  await addDocument(page, workspace, { title: 'Orders', categoryId: sales.id })
  await openMenu(page, 'API 문서')
  await unfoldTree(page)
  await edit(page, 'Orders')
  await workArea(page).locator('input[value="/orders"]').fill('/unsaved')
  await action(page, '테스트 콘솔').click()

  await page.getByText('Shop / Sales').waitFor()
  expect(await page.getByLabel('요청 URL').inputValue()).toBe('https://shop.example/unsaved')
  await page.getByRole('tab', { name: 'Headers 1' }).click()
  expect(await page.getByLabel('요청 헤더 값').inputValue()).toBe('blue')
  expect(await holdsWindow(page)).toBe(true)
})
